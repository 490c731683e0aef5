/*
 * Shows the signed contract and commission of a bid project. The loader joins the contract with
 * its project, and the blocks read both from the one merged record.
 */
import { GetBidProjectContract } from '@/api/BidPro'
import { day, money } from '@/entities/codecs'
import { states } from '@/entities/states'
import { defineSheet } from '@/shapes/sheet/sheet'
import { attachmentsBlock, richRemark } from '../../parts/blocks'
import { projectOf } from '../../parts/project'

/**
 * The texts and style codes are matched by position, so the two lists must keep the same length
 * and order: 已终止 goes with s4.
 */
const signed = states(['', '已终止', '拟定', '签订'], ['s0', 's4', 's2', 's3'])

export default defineSheet({
  title: '合同及委托书签订',
  async load(at) {
    // Neither request needs the other's result, so they run together; if either rejects, the load
    // fails.
    const [project, contract] = await Promise.all([projectOf('bid', at), GetBidProjectContract({ ProjectInfo_ID: at.project })])
    // Without a contract the empty result is passed on, rather than a record holding only the
    // project. The project is nested because the rows read paths such as `project.Name`.
    return contract && { ...contract, project }
  },
  blocks: [
    { subject: 'Name', state: ['ContractStatus', signed], figures: [['合同收费金额', 'ContractAmount', money()]] },
    {
      rows: [
        ['项目名称', 'project.Name'],
        ['项目编号', 'project.ProjectCode'],
        ['合同性质', 'ContractNature'],
        ['合同编号', 'ContractCode'],
        ['合同范围', 'ContractRange'],
        ['签订日期', 'SigningDate', day],
        ['代理收费标准', 'AgentCharges'],
        richRemark
      ]
    },
    attachmentsBlock
  ]
})
