/*
 * Feeds planned and actual dates to `statesOf` and compares the start and end state with the
 * expected pair.
 */
import { expect, test } from 'vitest'
import { today } from '@/common/dates'
import { statesOf } from './milestones'

// The dates are planned begin, planned end, actual begin, actual end. The start can only be 延期
// when late, while a late finish is 超期: 2024-06-02 after 2024-05-31. An end that is due but not
// done becomes 延期 only after its day has passed, so today still gives 正常.
test.each([
  ['finished late', ['2024-05-01', '2024-05-31', '2024-05-01', '2024-06-02'], ['正常', '超期']],
  ['begun late, finished early', ['2024-05-01', '2024-05-31', '2024-05-03', '2024-05-30'], ['延期', '提前']],
  ['not finished, though it should be', ['2024-05-01', '2024-05-31', '2024-04-28', null], ['提前', '延期']],
  ['begun and finished on the planned days', ['2024-05-01', '2024-05-31', '2024-05-01T08:00:00', '2024-05-31T16:30:00'], ['正常', '正常']],
  ['that is due today', [null, today(), null, null], ['正常', '正常']],
  ['still to come', ['2999-05-01', '2999-05-31', null, null], [undefined, '正常']],
  ['without any date', [null, undefined, undefined, null], ['正常', '正常']],
  ['never planned, but finished', [null, null, null, '2024-05-31'], ['正常', undefined]]
] as const)(
  'the chart shows the state of a milestone %s',
  (_, [PlanBeginDate, PlanEndDate, ActualStartDate, ActualEndDate], [start, end]) => {
    // `toEqual` treats a key that is `undefined` like a missing one.
    expect(statesOf({ Name: '封顶', PlanBeginDate, PlanEndDate, ActualStartDate, ActualEndDate })).toEqual({ start, end })
  }
)
