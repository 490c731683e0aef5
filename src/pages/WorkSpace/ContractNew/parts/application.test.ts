import { expect, test } from 'vitest'
import { doubts, ratioOf } from './application'

test('an amount needs a confirmation if it exceeds the contract or the plan, even by a cent', () => {
  const contract = { ContractSignedMoney: 500.3, PaymentAmount: 400.1 }
  expect(doubts(100.2, contract, 100.2)).toEqual([])
  expect(doubts(100.21, contract)).toHaveLength(1)
  expect(doubts(100.21, contract, 100.2)).toHaveLength(2)
  expect(doubts(50.01, contract, 50)).toEqual(['固定期数支付合同单次申请超过该次预设金额,是否确定？'])
  expect([ratioOf(100, 300), ratioOf(5, 0)]).toEqual([33.33, 0])
})
