import { expect, test } from 'vitest'
import type { Instalment } from '@/entities/contract'
import { doubts, isClaimed, openStages, ratioOf } from './application'

const paid = (Issue: number, AuditStatus: number, PayType = '') => ({ Issue, AuditStatus, PayType }) as Instalment

test('a payment can be applied for once, progress by its number, and again when it was refused', () => {
  expect(openStages([paid(1, 4, '预付款'), paid(1, 2, '尾款'), paid(1, 3, '进度款')])).toEqual(['进度款', '结算款'])
  const payments = [paid(1, 3, '进度款'), paid(2, 4, '进度款'), paid(3, 2, '预付款')]
  expect([1, 2, 3].map(issue => isClaimed(payments, issue, '进度款'))).toEqual([true, false, false])
  expect([1, 2, 3].map(issue => isClaimed(payments, issue))).toEqual([true, false, true])
})

test('the user is asked from the first cent above the contract or the plan on', () => {
  const contract = { ContractSignedMoney: 500.3, PaymentAmount: 400.1 }
  expect(doubts(100.2, contract, 100.2)).toEqual([])
  expect(doubts(100.21, contract)).toHaveLength(1)
  expect(doubts(100.21, contract, 100.2)).toHaveLength(2)
  expect(doubts(50.01, contract, 50)).toEqual(['固定期数支付合同单次申请超过该次预设金额,是否确定？'])
  expect([ratioOf(100, 300), ratioOf(5, 0)]).toEqual([33.33, 0])
})
