import { expect, test } from 'vitest'
import { instalmentNumbers, isStageTaken, openStages } from './payment'

const payment = (Issue: number, AuditStatus?: number, PayType = '') => ({ Issue, AuditStatus, PayType })

test('each payment type can be used once, progress payments once per period, and a rejected payment can be repeated', () => {
  const payments = [payment(1, 4, '预付款'), payment(1, 2, '尾款'), payment(1, 3, '进度款'), payment(2, 5, '进度款')]
  expect(openStages(payments)).toEqual(['预付款', '进度款', '结算款'])
  expect([1, 2, 3].map(issue => isStageTaken(payments, '进度款', issue))).toEqual([true, false, false])
})

test.each([
  ['instalments without a payment close gaps', [payment(1, 3), payment(3), payment(4, 4)], [1, 2, 3]],
  ['an instalment with a payment keeps its number', [payment(1, 3), payment(2, 2), payment(4, 2), payment(5)], [1, 2, 4, 5]],
  ['a new instalment never gets a number that is in use', [payment(1, 3), {}, payment(2, 2), {}], [1, 3, 2, 4]]
])('instalments are numbered without duplicates: %s', (_, plan, numbers) => {
  expect(instalmentNumbers(plan)).toEqual(numbers)
})
