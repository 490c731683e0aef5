/*
 * Pins down how a task's dates become bars, and in which order tasks are listed. The cases cover
 * each branch of `periods`, including unfinished and unplanned tasks.
 */
import { expect, test } from 'vitest'
import { outline, periods } from './gantt'

const plan = ['2026-03-01', '2026-03-10']
/**
 * Strips the common year and month, so that expected rows read as kind, `from`, `to`, `start`,
 * `end` in days.
 */
const bars = (...[PlanStart, PlanEnd, ActualStart, ActualEnd]: (string | null | undefined)[]) =>
  periods({ ID: '', Name: '', PlanStart, PlanEnd, ActualStart, ActualEnd }).map(({ kind, from, to, start, end }) =>
    [kind, from, to, start, end].map(text => text.replace('2026-03-', ''))
  )

// A late bar starts a day after its `from`, such as 11 for 10, so that it doesn't overlap the bar
// before it. A one-day delay isn't shifted, or it would start after its end.
test.each([
  [
    'done in time',
    [...plan, '2026-03-02', '2026-03-08'],
    [
      ['plan', '01', '10', '01', '10'],
      ['fact', '02', '08', '02', '08']
    ]
  ],
  [
    'finished late',
    [...plan, '2026-03-02', '2026-03-15'],
    [
      ['plan', '01', '10', '01', '10'],
      ['fact', '02', '10', '02', '10'],
      ['late', '10', '15', '11', '15']
    ]
  ],
  [
    'begun late',
    [...plan, '2026-03-12', '2026-03-15'],
    [
      ['plan', '01', '10', '01', '10'],
      ['late', '12', '15', '13', '15']
    ]
  ],
  [
    'begun late and done in a day',
    [...plan, '2026-03-12', '2026-03-12'],
    [
      ['plan', '01', '10', '01', '10'],
      ['late', '12', '12', '12', '12']
    ]
  ],
  ['still running', [...plan, '2026-03-02', null], [['plan', '01', '10', '01', '10']]],
  ['never planned', [null, null, '2026-03-02', '2026-03-05'], [['fact', '02', '05', '02', '05']]]
])('the chart shows the periods of a task %s', (_, dates, expected) => {
  expect(bars(...dates)).toEqual(expected)
})

test("tasks are listed below their parent, in the server's order", () => {
  const task = (ID: string, parent?: string) => ({ ID, Name: ID, Parent: parent ? { ID: parent } : null })
  // C1 names a parent that isn't in the list, so it must vanish.
  const tasks = [task('A'), task('B'), task('A1', 'A'), task('C1', 'C'), task('A2', 'A')]
  expect(outline(tasks).map(({ ID }) => ID)).toEqual(['A', 'A1', 'A2', 'B'])
})
