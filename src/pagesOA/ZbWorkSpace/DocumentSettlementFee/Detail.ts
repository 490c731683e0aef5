/*
 * Shows one settlement fee together with the project it belongs to. The business line is found by
 * looking for a handed-over project, first under tender, then under investment, with bid as the
 * fallback. Project and fee are then loaded in parallel and joined into one record, from which the
 * blocks read both.
 */
import { GetBidProjectFileSettlementFee } from '@/api/BidPro'
import { day, money } from '@/entities/codecs'
import { type LineName, lines } from '@/shapes/line/lines'
import type { PageContext } from '@/shapes/pageContext'
import { loadRecord } from '@/shapes/sheet/record'
import { defineSheet } from '@/shapes/sheet/sheet'
import { handed } from '@/store/handed'
import { projectOf } from '../../parts/project'

/** Tenders and investment consulting keep their fees here too. */
const lineOf = ({ project }: PageContext): LineName =>
  (['tender', 'investment'] as const).find(name => handed(lines[name].key, project)) ?? 'bid'

const load = loadRecord('DocumentSettlementFee', ({ project: ProjectInfo_ID }) => GetBidProjectFileSettlementFee({ ProjectInfo_ID }))

export default defineSheet({
  title: '文件结算费用详情',
  // Inside this method, load means the constant above and not the method itself, so it doesn't
  // call itself.
  async load(at) {
    const [project, fee] = await Promise.all([projectOf(lineOf(at), at), load(at)])
    // The project is put in last and so replaces any field of that name in the fee. The row for
    // the tender number destructures it.
    return fee && { ...fee, project }
  },
  blocks: [
    {
      subject: 'Construction',
      figures: [['出售标书合计金额(元)', 'BiddingTotalAmount', money()]],
      cells: [
        ['出售标书合计份数', 'SellTenderTotalCount'],
        ['出售标书日期', 'BiddingDate', day],
        ['现场出售标书单价(元)', 'BiddingSinglePrice', money()],
        ['现场出售标书份数', 'BiddingCount'],
        ['邮寄标书单价', 'MailTenderPrice', money()],
        ['邮寄标书份数', 'MailTenderCount']
      ]
    },
    {
      rows: [
        ['项目名称', 'project.Name'],
        ['招标编号', ({ project: { Code, ProjectCode } }) => Code ?? ProjectCode],
        ['收据号', 'ReceiptNumber'],
        ['经办人', 'Operator'],
        ['负责人', 'UserName'],
        ['部门经理', 'DepartmentManager'],
        ['经办日期', 'ManagedDate', day],
        ['出纳', 'Cashier'],
        ['会计', 'Accountant'],
        ['结算日期', 'SettlementDate', day]
      ]
    }
  ]
})
