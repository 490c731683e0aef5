import { expect, test } from 'vitest'
import { standing } from './milestones'

test.each([
  ['finished late', ['2024-05-01', '2024-05-31', '2024-05-01', '2024-06-02'], ['#27e4fa', '#fd0505', '超期']],
  ['begun late, finished early', ['2024-05-01', '2024-05-31', '2024-05-03', '2024-05-30'], ['#f99506', '#00ee00', '提前']],
  ['not finished, though it should be', ['2024-05-01', '2024-05-31', '2024-04-28', null], ['#00ee00', '#f99506', '延期']],
  ['still to come', ['2999-05-01', '2999-05-31', null, null], [undefined, '#27e4fa', '正常']],
  ['without any date', [null, undefined, undefined, null], ['#27e4fa', '#27e4fa', '正常']],
  ['never planned, but finished', [null, null, null, '2024-05-31'], ['#27e4fa', undefined, undefined]]
] as const)(
  'the chart shows the state of a milestone %s',
  (_, [PlanBeginDate, PlanEndDate, ActualStartDate, ActualEndDate], [from, to, state]) => {
    expect(standing({ Name: '封顶', PlanBeginDate, PlanEndDate, ActualStartDate, ActualEndDate })).toEqual({ from, to, state })
  }
)
