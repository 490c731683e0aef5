/*
 * Checks the helpers for money, file sizes, icons, times and people against exact results. One
 * test fakes the timers, so the hook after each test brings back the real ones.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { cutTime, getDateDiff, overdueDate } from './dates'
import { AlIconPic, conver } from './files'
import { processLabal } from './lists'
import { changeThreeMoney } from './money'

afterEach(() => {
  vi.useRealTimers()
})

// 500 bytes exceed the limit of 102.4, so `conver` divides once and shows "0.49KB". For "tar.gz",
// only the first dot is removed, and "targz" is in no list of suffixes.
test.each([
  [changeThreeMoney(1234567.891), '¥1,234,567.89'],
  [changeThreeMoney(-123), '-¥123.00'],
  [changeThreeMoney('1,234.5', 1, ''), '1,234.5'],
  [changeThreeMoney(5, 0), '¥5.00'],
  [changeThreeMoney(0.0000001), '¥0.00'],
  [changeThreeMoney(undefined), ''],
  [conver(0), '0B'],
  [conver(null), ''],
  [conver(500), '0.49KB'],
  [conver(1536), '1.50KB'],
  [conver(1_048_576), '1MB'],
  [AlIconPic('.DOCX'), 'doc.png'],
  [AlIconPic('tar.gz'), 'RuvazAvevu.png'],
  [AlIconPic(''), undefined]
])('%s', (shown, wanted) => {
  expect(shown).toBe(wanted)
})

test('recent times are shown with a relative day', () => {
  vi.useFakeTimers({ now: new Date(2021, 7, 10, 9, 0) })
  // At 09:00, 10:00 two days earlier is 47 hours ago and still gets a name; 08:00 is 49 hours ago
  // and stays unchanged.
  expect(
    ['2021-08-10 08:05:00', '2021-08-11 08:00:00', '2021-08-09 23:00:00', '2021-08-08 10:00:00', '2021-08-08 08:00:00', ''].map(getDateDiff)
  ).toEqual(['今天08:05', '明天08:00', '昨天23:00', '前天10:00', '2021-08-08 08:00:00', undefined])
  expect(['2021-08-09 09:00:00', '2021-08-09 10:00:00', '2021-08-12 08:00:00', undefined].map(overdueDate)).toEqual([1, 0, -1, 0])
  expect(['2021-8-1 10:00:00', '', 'soon'].map(cutTime)).toEqual(['2021-08-01', '', ''])
})

test('people are read from all formats that records contain', () => {
  const person = { UserName: '张三', UserID: '1' }
  for (const value of [[person], JSON.stringify([{ Name: '张三', ID: 1 }]), JSON.stringify(person)]) {
    expect(processLabal(value)).toEqual([person])
  }
  // Text that holds no rows serves as both name and ID.
  expect(processLabal('张三')).toEqual([{ UserName: '张三', UserID: '张三' }])
  for (const nothing of [null, undefined, '', '[]', 'null']) expect(processLabal(nothing)).toEqual([])
})
