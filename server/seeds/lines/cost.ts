/** Cost consulting: budgets and audits of settlements for clients. */

import {
  commissioned,
  type Entry,
  type Line,
  type LineProject,
  projectID,
  type Stage,
  stageDays,
  storeLineMenu,
  storeLineProject,
  storeMenuPattern
} from '../line'
import { list, pickCyclic } from '../make'
import { ownContract } from '../ownContracts'
import { companyID, type Name, subsidiaryID, userByName } from '../people'
import { buildingProject } from '../projects'
import { purchases } from '../site/parts/contracts'
import { settledProblems } from './parts/costProblems'
import { storeRecords } from './parts/costRecords'
import { receipt, storeArchive } from './parts/costRegistration'
import { compilers } from './parts/costTasks'
import { storeReceivables } from './parts/money'

export const costLine: Line = { type: 1, code: 'ZJ', group: '造价管理' }

/**
 * The list order is the menu order, as `menuOf` numbers `Sort` while adding. An entry without an
 * icon gets PROJECT_DOCUMENT.
 */
const entries: Entry[] = [
  ['合同管理', '/ContractManagement', 'PROJECT_CONTACT'],
  ['项目收款', '/ProjectPayment/projectManage', 'PROJECT_SUMMARY'],
  ['项目进度', '/ProjectProgress', 'PROJECT_PLAN'],
  ['任务进度', '/NewTaskProgress', 'PROJECT_COMMON'],
  ['项目通知', '/ProjectMessage', 'PROJECT_NEWS'],
  ['问题记录', '/ProblemRecord', 'PROJECT_QSINDEX'],
  ['项目资料', '/ProjectDocument'],
  ['绩效核算', '/Performance', 'PROJECT_COST'],
  ['外聘绩效', '/Performance-wp', 'PROJECT_COST'],
  ['算量中心', '/QuantityCenter', 'PROJECT_TARGETCOST'],
  ['算量绩效', '/QuantityCenterPerformance', 'PROJECT_TARGETCOST'],
  ['质量控制', '/MassControl', 'PROJECT_SAFETY_CHECK']
]

/** Clients use custom forms for some of the steps. */
const stages: Stage[] = [
  ['项目收件', '/ProjectRecords', '唐佳颖'],
  ['收件登记（财政）', '/ProjectRecords-rk', '唐佳颖'],
  ['收件登记（地产）', '/ProjectRecords_wp', '唐佳颖'],
  ['编制分工', '/ProjectPreparation/Establishment', '陈思远'],
  ['欠缺与补充资料', '/LackOfPatch', '高一鸣'],
  ['工作底稿', '/WorkingPaper', '蒋明哲'],
  ['征求意见稿', '/OwnerOpinion', '许静怡'],
  ['征求意见稿（财政）', '/OwnerOpinion-rk', '许静怡'],
  ['征求意见稿（地产）', '/OwnerOpinion_wp', '许静怡'],
  ['对数核定', '/ProjectVerify', '许静怡'],
  ['正式报告', '/FormalReport', '李慧敏'],
  ['正式报告（财政）', '/FormalReport-rk', '陈思远'],
  ['项目备案', '/ProjectPutRecords', '唐佳颖'],
  ['项目备案（贷款）', '/ProjectPutRecords-dk', '唐佳颖'],
  ['意见反馈', '/FeedBack', '高一鸣'],
  ['项目归档', '/ProjectArchive', '冯雨晴']
]
/**
 * Drops the six variants by their full-width bracket, which leaves 10 of 16 stages. A variant
 * written with an ASCII bracket would stay in. Most projects count `done` against this shorter
 * list.
 */
const usual = stages.filter(([name]) => !name.includes('（'))

/** A project with the amount that the client has sent for checking, in yuan. */
type CostProject = LineProject & { sent: number }

/**
 * `ownContract` is called again because `commissioned` doesn't return the operator, who becomes
 * the leader. An undefined status counts as 0 in `storeLineProject`.
 */
const project = (
  name: string,
  about: Parameters<typeof commissioned>,
  category: string,
  sent: number,
  begun: number,
  done: number,
  status?: 2 | 3
): CostProject => ({ name, ...commissioned(...about), leader: ownContract(...about).operator, category, sent, begun, done, status })

/** Returns the start of a project whose current stage began some days ago. */
const begunAt = (done: number, days: number): number => done * stageDays + days

/** The sites whose costs are controlled from design to settlement, and the share of the investment of what they buy last. */
const controlled = { 临溪高铁站西广场: '临溪高铁站西广场综合体', 滨江科创中心: '滨江科创中心一期' }
const lastParts = { 幕墙: 0.09, 精装修: 0.11, 智能化: 0.04, 景观: 0.03 }

/**
 * The first two places have a meaning in `costConsulting`: the first project gets all 16 stages
 * and the settled problems, and both get detailed records. Add new projects after them. The `done`
 * of the first one, 15, fits the long list only.
 */
export const costProjects: CostProject[] = [
  project('青禾镇中心小学迁建工程结算审核', ['青禾镇中心小学迁建', '竣工结算审核'], '结算审核', 99_200_000, begunAt(15, 6), 15),
  project('北苑人才公寓精装修预算编制', ['北苑人才住房有限公司', '施工图预算编制'], '预算编制', 68_000_000, 96, 6),
  // The budget of a purchase is ready before its tender.
  ...purchases.map(({ name, amount }, turn) =>
    project(
      `临溪新城文化艺术中心${name}预算`,
      ['临溪新城建设投资有限公司', '施工图预算编制'],
      '预算编制',
      amount,
      begunAt(4 + turn, stageDays - 1),
      4 + turn
    )
  ),
  ...Object.entries(controlled).flatMap(([name, site], place) =>
    Object.entries(lastParts).map(([part, share], turn) => {
      // The first site gets 8, 6, 4 and 2 finished stages, the second 7, 5, 3 and 1. A fifth part
      // would bring this to 0 and -1.
      const done = 8 - turn * 2 - place
      // One of them is late.
      const days = place && turn === 1 ? stageDays * 1.5 : 4 + turn * 3
      // Days of 4, 7, 10 and 13 stay within the 14 of a stage. The late one has 21: with 5 stages
      // done it began 5 * 14 + 21 = 91 days ago, so its sixth stage was due 7 days ago. The
      // investment is in 万元, hence the factor 10,000 to get yuan.
      return project(
        `${name}${part}清单控制价`,
        [site, '全过程造价控制'],
        '清单控制价',
        buildingProject(site).investment * 10_000 * share,
        begunAt(done, days),
        done
      )
    })
  ),
  ...['土建', '安装', '管网', '设备基础', '厂区道路', '自控'].map((part, turn) =>
    project(
      `望山湖污水处理厂一期${part}工程结算`,
      ['望山湖水务有限公司', '竣工结算审核'],
      '结算审核',
      18_600_000 - turn * 2_400_000,
      170 + turn * 21,
      turn === 4 ? 3 : 10,
      turn === 4 ? 2 : undefined
    )
  ),
  ...list(6, turn =>
    project(
      `石桥头 ${turn + 1} 幢改造结算`,
      ['石桥头老旧小区改造', '竣工结算审核'],
      '结算审核',
      6_840_000 + turn * 120_000,
      210 + turn * 13,
      turn === 3 ? 1 : 10,
      turn === 3 ? 3 : undefined
    )
  ),
  ...['道路', '桥梁', '排水'].map((part, turn) => ({
    ...{ name: `梧桐湾片区${part}工程预算`, unit: '梧桐湾开发建设有限公司', leader: '许静怡' as const, category: '预算编制' },
    ...{ sent: 36_000_000 - turn * 9_000_000, begun: begunAt(3 + turn, 7), done: 3 + turn, organisation: subsidiaryID }
  }))
]

/** The organisation's fee for checking an amount. */
export const feeOf = ({ sent }: CostProject): number => Math.round(sent * 0.0085)

export default function costConsulting(): void {
  // Both organisations need the template, since the 梧桐湾 projects belong to the subsidiary. It has
  // the usual stages only, due after 14, 28 and up to 140 days.
  for (const organisation of [companyID, subsidiaryID]) storeMenuPattern(costLine, organisation, entries, usual)
  for (const [turn, each] of costProjects.entries()) {
    const own = turn === 0 ? stages : usual
    const { sent } = each
    const fee = feeOf(each)
    // One square metre per 4,000 yuan: 99,200,000 becomes 24,800 ㎡.
    const area = Math.round(sent / 4000)
    const registered = receipt(projectID(costLine, each), each, sent, `${area.toLocaleString('en')} ㎡`)
    // The third argument is the rank by start, newest first, not `turn`, because the list isn't
    // sorted by time. Rank 0 gets the focus mark, and the project number is 48 minus the rank.
    // `toSorted` copies the array but keeps the same objects, so `indexOf` finds each one, and
    // projects that began on the same day still get different ranks.
    const ID = storeLineProject(costLine, each, costProjects.toSorted((a, b) => a.begun - b.begun).indexOf(each), {
      stages: own,
      registered,
      ...feesOf(turn, sent, fee)
    })
    storeLineMenu(costLine, each, entries, own)
    storeReceivables('Cost', each, ID, fee)
    // True once only the last stage, 项目归档, is left: 15 of 16 for the first project, 9 of 10 for
    // the others. The first project is thus archived here although its last stage is still open.
    const isReported = each.done >= own.length - 1
    if (turn < 2) storeRecords(ID, each, sent, area, isReported)
    if (isReported) storeArchive(ID, each)
    if (turn === 0) settledProblems(ID)
  }
}

/** The fields of a project in the lists of fees and collections. */
const feesOf = (turn: number, SentAmount: number, fee: number) => {
  // The factor 0.914 and the rate of 8.6 percent below belong together, so change both. An amount
  // of 99,200,000 is finalised at 90,668,800, and DiffAmount is negative, -8,531,200.
  const FinalizeCost = Math.round(SentAmount * 0.914)
  return {
    Engineer_ID: userByName(pickCyclic(compilers, turn)).ID,
    FinalizeCost,
    DiffAmount: FinalizeCost - SentAmount,
    NuclearReductionRate: 8.6,
    LabourFees: Math.round(fee * 0.1),
    PerAuditStatus: pickCyclic(['审核中', '预估已审核', '实际已审核'], turn),
    PerAuditor_ID: userByName(pickCyclic<Name>(['李慧敏', '何志强'], turn)).ID
  }
}
