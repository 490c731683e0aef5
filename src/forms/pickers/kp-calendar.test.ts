/*
 * Mounts the calendar on a fixed day and reads the rendered buttons, to check the grid, the marks
 * and the emitted events.
 */
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import KpCalendar from './kp-calendar.vue'

beforeEach(() => {
  // Only Date is replaced, so real timers keep running.
  vi.useFakeTimers({ toFake: ['Date'] })
})
afterEach(() => {
  vi.useRealTimers()
})

const show = (today: string, props = {}) => {
  // A time without a zone is read as local time, so the day is the same in every time zone.
  vi.setSystemTime(new Date(`${today}T08:00:00`))
  return mount(KpCalendar, { props, global: { stubs: { Icon: true } } })
}

// March 2024 begins on a Friday: five days from February 25 come before its 31, and six of April
// complete 42. February 2026 fills four weeks exactly.
test.each([
  ['2024-03-15', 42, '25', '6'],
  ['2026-02-10', 28, '1', '28'],
  ['2024-09-10', 35, '1', '5']
])('the calendar for %s shows whole weeks', (today, count, first, last) => {
  const days = show(today).findAll('.days button')
  expect([days.length, days[0]?.text(), days.at(-1)?.text()]).toEqual([count, first, last])
})

test('the calendar marks days, selects a day, and opens the previous month', async () => {
  const calendar = show('2024-01-10', { choosedDay: '2024-01-09', checks: ['2024-1-5', '2024-01-06', '2024-01-07 10:00'] })
  const texts = (selector: string) => calendar.findAll(`.days ${selector}`).map(day => day.text())
  expect([texts('.checked'), texts('.chosen'), texts('.today')]).toEqual([['5', '6'], ['9'], ['今']])

  expect(['.prev', '.checked', '.today', '.next'].map(day => calendar.get(day).attributes('aria-label'))).toEqual([
    '12月31日',
    '1月5日 有记录',
    '今天 1月10日',
    '2月1日'
  ])

  // Three days of February end the grid, so the fifth button from the end is January 30.
  await calendar.get('.current:nth-last-of-type(5)').trigger('click')
  expect(calendar.emitted('current-month-day')).toEqual([['2024-01-30']])

  await calendar.get('.prev').trigger('click')
  expect(calendar.get('h2').text()).toBe('2023-12')
  expect(calendar.emitted('prev-month-day')?.[0]).toMatchObject([{ year: 2023, month: 12, oldYear: 2024, oldMonth: 1, day: 31 }])
  expect(calendar.emitted('current-month-day')).toHaveLength(1)
})
