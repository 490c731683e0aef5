import { roundToCents, toNumber } from '@/entities/numbers'
import { openPage } from '@/runtime/stack'
import type { UntypedRecord } from '@/shapes/blocks/blocks'
import { projectQuery } from '@/shapes/pageContext'
import { defineSheet } from '@/shapes/sheet/sheet'
import { loadContract, relationBlocks } from './parts/relation'

const isMissing = (contract: object) => !('ID' in contract)
/** The profit: the amount due minus the expenses. Empty if no amount is due. */
const profit = ({ TotalReceivableAmount, TotalExpenditure }: UntypedRecord) => {
  const due = toNumber(TotalReceivableAmount)
  return due ? roundToCents(due - (toNumber(TotalExpenditure) ?? 0)) : ''
}

export default defineSheet({
  title: '合同',
  // Without a contract, the page is empty, and the user can choose one.
  load: async at => (await loadContract(at)) ?? {},
  fresh: true,
  blocks: [
    { subject: () => '暂无数据', when: isMissing },
    ...relationBlocks(profit).map(block => ({ ...block, when: (contract: object) => !isMissing(contract) }))
  ],
  action: {
    text: '编辑',
    run: (_, at) => openPage('/pagesOA/ProcessCostWorkSpace/Contract/EditContract', projectQuery(at))
  }
})
