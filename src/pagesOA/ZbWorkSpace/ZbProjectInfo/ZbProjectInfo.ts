/*
 * Shows the details of a bid project, from prices and parties to contract and payment status. The
 * record comes from projectOf for the bid line, and the action leads into the project's index
 * page. The progress row separates three cases: an undefined WorkNav leaves the cell blank,
 * another falsy value such as null reads 完成, and everything else is shown as it is.
 */
import { BidProjectStatus, ContractStatus } from '@/common/status'
import { codes, day, money, phone } from '@/entities/codecs'
import { defineSheet } from '@/shapes/sheet/sheet'
import { intoProject, projectOf } from '../../parts/project'

export default defineSheet({
  title: '详情',
  load: at => projectOf('bid', at),
  action: intoProject('/pagesOA/ZbWorkSpace/ZbProjectIndex/ZbProjectIndex'),
  blocks: [
    {
      subject: 'Name',
      figures: [['招标价(元)', 'TenderPrice', money()]],
      rows: [
        ['中标价(元)', 'WinningBidPrice', money()],
        ['项目编号', 'ProjectCode'],
        ['项目进度', ({ WorkNav }) => (WorkNav === undefined ? '' : WorkNav || '完成')],
        ['招标人', 'OwnerUnit'],
        ['招标类型', 'TenderMethod'],
        ['委托时间', 'FiledOn', day],
        ['业主单位', 'OwnerUnit'],
        ['联系电话', 'ContactDetail', phone],
        ['开标时间', 'OpenBidDate', day]
      ]
    },
    {
      rows: [
        ['中标单位', 'WinningBidUnit'],
        ['联系人', 'WinningBidContact']
      ]
    },
    {
      rows: [
        ['合同情况', 'ContractStatus', codes(ContractStatus)],
        ['合同收费情况(元)', 'ContractAmount', money()],
        ['收费情况', 'BidProjectStatus', codes(BidProjectStatus)],
        ['部门', 'Department'],
        ['项目负责人', 'UserName'],
        ['主要经办人', 'Operator']
      ]
    }
  ]
})
