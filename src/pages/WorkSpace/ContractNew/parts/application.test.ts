import { expect, test } from 'vitest'
import { contract, ratioOf } from '@/entities/contract'
import { doubts, openAmount, overLimit } from './application'

/** A contract with a payment that was approved for less than it was applied for, and one in approval. */
const running = (more: object = {}) =>
  contract.read({
    ...{ ContractSignedMoney: 500.3, PaymentAmount: 450.1, PaidAmount: 300 },
    ProjectContractPayRecord: [
      { PaymentMoney: 350, AuditStatus: 3 },
      { PaymentMoney: 100.1, AuditStatus: 2 },
      { PaymentMoney: 70, AuditStatus: 4 }
    ],
    ...more
  })

test('an amount needs a confirmation if it exceeds the contract or the plan, even by a cent', () => {
  expect(doubts(100.2, running(), 100.2)).toEqual([])
  expect(doubts(100.21, running())).toHaveLength(1)
  expect(doubts(100.21, running(), 100.2)).toHaveLength(2)
  expect(doubts(50.01, running(), 50)).toEqual(['固定期数支付合同单次申请超过该次预设金额,是否确定？'])
  expect([ratioOf(100, 300), ratioOf(5, 0)]).toEqual([33.33, 0])
})

test('the form begins with what is open, up to the warning limit', () => {
  expect([{}, { EarlyWarning: 450 }, { EarlyWarning: 400 }].map(more => openAmount(running(more)))).toEqual([100.2, 49.9, 0])
  // An instalment is proposed as planned, unless less is left of the contract.
  expect([50, 300].map(planned => openAmount(running({ EarlyWarning: 400 }), planned))).toEqual([50, 100.2])
})

test('approved changes that make a contract cheaper reduce what can be applied for', () => {
  const cheaper = running({ DeductionAmount: 50, EarlyWarning: 500.3 })
  expect([openAmount(cheaper), openAmount(cheaper, 300), overLimit(50.3, cheaper)]).toEqual([50.2, 50.2, 0.1])
  expect([doubts(50.2, cheaper).length, doubts(50.21, cheaper).length]).toEqual([0, 1])
})
