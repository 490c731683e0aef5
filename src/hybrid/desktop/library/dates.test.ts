/*
 * Checks date formatting, day and leave counts, and the attendance download against fixed inputs
 * and expected results. The cases for relative dates pass the present moment themselves, so their
 * results don't depend on the day of the run. The download test replaces `fetch` and two browser
 * functions for its duration, and captures the file instead of saving it. The last test overwrites
 * the shared document's body.
 */
import { expect, test, vi } from 'vitest'
import { setSession } from '@/utils/request'
import { GetDateDiff, getDays, getDays2, getDaysOfPeriod, ifDate } from './dates'
import { getkaoqininfo, getLeaveByHour, getLeaveDays, getLeaveDaysInTwoDay } from './leave'
import { AlDate, AllFormatTime, FormatTime, formatDate } from './times'

// `ifDate` counts from Monday, so on this Wednesday the place is the days plus 2. 26 February is 9
// days back: place -7, week -1, last week. 25 February has place -8, week -2, and falls back to
// the plain date.
test.each([
  ['2024-03-06', '今天'],
  ['2024-03-04', '前天'],
  ['2024-03-08', '后天'],
  ['2024-03-03', '上周日'],
  ['2024-02-26', '上周一'],
  ['2024-02-25', '02/25'],
  ['2024-02-05', '02/5'],
  ['2024-03-10', '周日'],
  ['2024-03-11', '下周一'],
  ['2024-03-17', '下周日'],
  ['2024-03-18', '03/18'],
  ['2023-12-25', '2023/12/25']
])('on Wednesday, 6 March 2024, %s is shown as %s', (date, said) => expect(ifDate(date, '2024-03-06 15:00')).toBe(said))

test('calculates days and hours between two times', () => {
  // Times of day are cut off first, and both ends count: 369 days apart makes 370.
  expect([getDaysOfPeriod('2019-12-30 18:00', '2021-01-02 08:00'), getDaysOfPeriod('2024-03-05', '2024-03-05')]).toEqual([370, 1])
  // The result is 6, not 5, because 2024 has a 29 February.
  expect([getDays2('2024-03-05', '2024-02-28'), getDays2('', '2024-03-05')]).toEqual([6, null])
  const from = ['2024-03-05 10:00', '2024-03-05 11:20'] as const
  // 80 minutes are 1.33 hours, rounded down to one decimal. Units ignore case, and an unknown one
  // leaves milliseconds.
  expect(['hour', 'MINUTE', ''].map(unit => GetDateDiff(...from, unit))).toEqual([1.3, 80, 4_800_000])
})

// `SS` keeps the last two digits of the milliseconds, and the unsupported `HH` stays as it is.
test.each([
  ['yyyy-MM-dd hh:mm:ss', '2024-01-05 09:07:03'],
  ['YY/M/d', '24/1/5'],
  ['q S SS HH', '1 123 23 HH']
])('formats a time as %s', (pattern, text) => expect(formatDate(new Date(2024, 0, 5, 9, 7, 3, 123), pattern)).toBe(text))

test("reads the parts of the server's times", () => {
  const { XLT, XL, LDate, SDate, time } = AlDate
  const parts = (text: string) => [XL, LDate, AlDate.Date, SDate, time].map(part => part(text))
  expect(parts('2018-10-10T10:12:14.123')).toEqual(['2018-10-10 10:12:14', '2018-10-10 10:12', '2018-10-10', '10-10', '10:12'])
  expect(parts('2018')).toEqual([null, null, null, '', null])
  expect([XLT('2018-10-10 10:12'), XLT('')]).toEqual(['2018-10-10T10:12:00', null])
})

// `undefined` matters here because dayjs itself reads it as the current time.
test.each([undefined, null, '', '待定'])('%s is an invalid time, not the current one', time => {
  expect([FormatTime(time), AllFormatTime(time), AlDate.XLT(time), AlDate.getFormatDate(time), ifDate(time)]).toEqual([
    '',
    '',
    null,
    '',
    ''
  ])
  // `getDays` passes on NaN, while `getDaysOfPeriod` turns it into 0 with `|| 0`.
  expect([getDays(time), getDaysOfPeriod(time, '2024-03-05'), getLeaveDays(time, '2024-03-05')]).toEqual([Number.NaN, 0, 0])
})

// The results fit working hours of 9 to 12 and 14 to 18, 7 in total. 9:00 to 17:00 is 6 hours, 6/7
// = 0.8571. A whole morning counts as 0.5 rather than 3/7, and so do 4 hours across noon. The last
// case includes a weekend.
test.each([
  ['04 09:00', '04 18:00', 1],
  ['04 08:30', '04 12:30', 0.5],
  ['04 13:00', '04 18:00', 0.5],
  ['04 10:00', '04 16:00', 0.5],
  ['04 09:00', '04 17:00', 0.8571],
  ['04 10:00', '04 13:00', 0.2857],
  ['04 13:00', '04 16:00', 0.2857],
  ['04 12:30', '04 13:30', 0],
  ['04 14:00', '06 12:00', 2],
  ['04 16:00', '05 10:00', 0.4286],
  ['08 09:00', '15 18:00', 8]
])('leave from %s to %s counts as %s days', (from, to, days) => expect(getLeaveDays(`2024-03-${from}`, `2024-03-${to}`)).toBe(days))

test('hours are converted to days by the default working time, or by a given one', () => {
  // Parts of an hour are dropped, so 7.5 gives 1 and 0.9 gives 0. Negative hours give 0.
  expect([14, 10, 7.5, 4, 5, 1, 0.9, -2].map(hours => getLeaveByHour(hours))).toEqual([2, 1.4286, 1, 0.5, 0.7143, 0.1429, 0, 0])
  const early = { wh: 8, on: '08:00', off: '17:00', noonOn: '12:00', noonOff: '13:00' }
  const days = ['2024-03-04 13:00', '2024-03-08 12:00'] as const
  // Only the first afternoon and the last morning count, not the three days between: 4 + 3 of 7
  // hours, or 4 + 4 of 8.
  expect([getLeaveDaysInTwoDay(...days), getLeaveDaysInTwoDay(...days, early)]).toEqual([1, 1])
})

test('approved attendance is downloaded as a table, grouped by person', async () => {
  const row = (ID: string, CreatedBy: string, day: string, reason: string | null) => ({
    ID,
    CreatedBy,
    SysCustomTableColumns: [
      { HeaderName: '事由', ShowValue: reason, FormSort: 2 },
      { HeaderName: '日期.起', ShowValue: day, FormSort: 1 }
    ]
  })
  const asked: string[] = []
  vi.stubGlobal('fetch', async ({ url }: Request) => {
    asked.push(decodeURIComponent(url))
    return new Response(JSON.stringify([row('1', 'a', '03-04', '病假'), row('2', 'b', '03-05', null), row('3', 'a', '03-06', '事假')]))
  })
  setSession({ baseUrl: () => 'http://server', token: () => '', onExpired: () => false })
  let saved = new File([], '')
  const made = vi.spyOn(URL, 'createObjectURL').mockImplementation(file => {
    saved = file as File
    return 'blob:'
  })
  // All tests share a window, which would follow the download link.
  const followed = vi.spyOn(HTMLElement.prototype, 'click').mockImplementation(() => {})
  await getkaoqininfo('o', 't', '考勤')
  // The stubs are removed before the assertions, so that a failure can't leave them to later
  // tests.
  vi.unstubAllGlobals()
  for (const spy of [made, followed]) spy.mockRestore()

  expect(asked).toEqual([expect.stringContaining('/api/Orz/o/OrzCustomizeTableRow/t/GetRows')])
  expect(saved.name).toBe('考勤.xls')
  const cells = [...(await saved.text()).matchAll(/<t[hd]>(.*?)<\/t[hd]>/g)].map(([, text]) => text)
  // Columns follow `FormSort`, not their order in the response. Both rows of "a" come before the
  // one of "b", and a null reason becomes an empty cell.
  expect(cells.join()).toBe('ID,CreatedBy,日期.起,事由,1,a,03-04,病假,3,a,03-06,事假,2,b,03-05,')
})

test('date fields keep the dates that the page has filled in', () => {
  const values = ['2024-01-05T08:00:00', '2024-1-5', '2024年1月5日', '待定', '']
  document.body.innerHTML = values.map(value => `<input class="form-date" value="${value}">`).join('')
  AlDate.init()
  const fields = [...document.querySelectorAll('input')].map(({ type, value }) => [type, value])
  // A date input drops a value that isn't a date, so the field with "待定" has to remain a text
  // field to keep it.
  expect(fields).toEqual([...Array.from({ length: 3 }, () => ['date', '2024-01-05']), ['text', '待定'], ['date', '']])
})
