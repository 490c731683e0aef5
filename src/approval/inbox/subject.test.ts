/*
 * Checks which time periodOf shows for a request, and when it shows none.
 */
import { expect, test } from 'vitest'
import type { ApprovalRow } from '@/entities/workflow'
import { periodOf } from './subject'

// A second time counts as the end only if its label pairs 结束 with 开始 and it is later. The purchase
// is empty because its amount already distinguishes it.
test.each([
  [{ 假别: '事假', 请假开始时间: '2027-01-05 09:00', 请假结束时间: '2027-01-05 18:00', 天数: 1 }, '2027-01-05 09:00 至 18:00'],
  [{ 出行开始日期: '2027-01-05 09:00', 出行结束日期: '2027-01-07 18:00' }, '2027-01-05 09:00 至 2027-01-07 18:00'],
  [{ 申请人: '王建国', 补打卡时间: '2027-01-05 08:30', 本月已补打卡次数: 1 }, '2027-01-05 08:30'],
  [{ 开始时间: '2027-01-05 08:30', 结束时间: '2027-01-05 08:30', 事由: '未能按时打卡' }, '2027-01-05 08:30'],
  [{ 需要日期: '2027-01-31', 到货日期: '2027-01-05' }, '2027-01-31'],
  [{ 采购金额: 3720, 到货日期: '2027-01-05' }, ''],
  [{ 用途: '2027-01-05 起用车' }, '']
])('requests with the same title are told apart by their time: %j', (summary, period) => {
  expect(periodOf({ JsonData: JSON.stringify(summary) } as ApprovalRow)).toBe(period)
})
