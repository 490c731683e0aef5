import { openPage } from '@/runtime/stack'
import { sheet } from '@/shapes/sheet/sheet'
import { blocks, loadContract } from './parts/relation'

const isMissing = (contract: object) => !('ID' in contract)

export default sheet({
  title: '合同',
  // One can be chosen where there is none.
  load: async at => (await loadContract(at)) ?? {},
  fresh: true,
  blocks: [
    { subject: () => '暂无数据', when: isMissing },
    ...blocks.map(block => ({ ...block, when: (contract: object) => !isMissing(contract) }))
  ],
  action: {
    text: '编辑',
    run: (_, { project: ProjectInfo_ID }) => openPage('/pagesOA/ProcessCostWorkSpace/Contract/EditContract', { ProjectInfo_ID })
  }
})
