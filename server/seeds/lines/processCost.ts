/** Cost control from design to settlement. Phones can also edit this business line's records. */
import { sumOf } from '@/entities/numbers'
import { attachmentsJson } from '../files'
import { commissioned, type Line, type LineProject, projectID, storeLineMenu, storeLineProject, writer } from '../line'
import { dateDaysAgo, pickCyclic, stableId } from '../make'
import { type Name, peopleJson } from '../people'
import { buildingProject } from '../projects'
import { costLine, costProjects, feeOf } from './cost'
import { storeDocuments } from './parts/documents'
import { storeReceivables } from './parts/money'

/**
 * The type 7 is the number that office/contracts.ts tests with `line === 7` to give such contracts
 * the extra category "1", so the two must stay in step.
 */
const line: Line = { type: 7, code: 'QG' }

/**
 * Times are counted in days ago, so subtracting makes a date later: a contract signed 300 days ago
 * gives begun 295, five days after signing. `satisfies` checks the shape but keeps `contract` as a
 * required property, which lets the loop below read contract.ID without a check.
 */
const project = (name: string, site: string, leader: Name) => {
  const { unit, contract } = commissioned(site, '全过程造价控制')
  return { name, unit, contract, leader, category: '全过程造价', begun: contract.signed - 5, done: 0 } satisfies LineProject
}
/**
 * The order matters: the index picks the key points of the same place in `points` and sets the
 * importance and sort number.
 */
const projects = [
  project('临溪高铁站西广场全过程造价控制', '临溪高铁站西广场综合体', '陈思远'),
  project('滨江科创中心一期全过程造价控制', '滨江科创中心一期', '许静怡')
]

/**
 * The text 施工图预算 is compared literally when the stages are written. Renaming it only here would
 * leave all stages without linked cost projects.
 */
const phases = ['方案估算', '初步设计概算', '施工图预算', '施工阶段控制', '竣工结算']
/** The key points of each project. */
const points = [
  [
    '幕墙单价高于指标 12 %，建议设计复核型材用量。',
    '地下二层层高可优化 0.2 m，预计节约 180 万元。',
    '钢材调差以当月信息价为准，按月留存截图。',
    '换乘通道的界面以铁路红线为准，费用不重复计取。',
    '甲供电梯提前三个月锁价。',
    '暂估价材料须在招标后 15 日内完成认价。'
  ],
  [
    '精装修标准下调一档，控制价减少 460 万元。',
    '实验室通风改为变频风机，一次投入增加 95 万元。',
    '景观苗木按胸径重新询价，三家报价已归档。',
    '智能化点位减少 140 个，清单同步调整。',
    '租户自行施工的范围从控制价中扣除。'
  ]
]

export default function processCost(): void {
  for (const [turn, project] of projects.entries()) {
    const { leader, contract, category, begun } = project
    const { name, size, ends } = buildingProject(contract.project)
    // The settlement takes some months after the works.
    const end = ends - 120
    // Each part is a cost consulting project of its own, with a share of the fee.
    const parts = costProjects.filter(part => part.contract === contract)
    // The shares of the parts are taken out, so that the same money isn't counted here and in the
    // cost projects. With a contract of 1,000,000 and parts of 200,000 and 100,000, 700,000
    // remain.
    const fee = contract.amount - sumOf(parts.map(feeOf))
    // The planned working time is the distance between the planned start and end below. With begun
    // 400 and end 100, the start is 395 days ago and the time 295 days. A negative `end` lies in
    // the future and lengthens it accordingly.
    const ID = storeLineProject(line, project, turn, {
      registered: {
        ID: projectID(line, project),
        ContractName: contract.name,
        Contract_ID: contract.ID,
        ConstructionProject: name,
        ConstructionProject_ID: stableId(name),
        ResidentUserInfo: peopleJson('许静怡', '高一鸣'),
        Department: '造价咨询部',
        Professional: '土建',
        Importance: turn ? '普通' : '重要',
        ReceiptTime: dateDaysAgo(begun),
        EndDate: dateDaysAgo(end),
        PlanCompletionTime: dateDaysAgo(end),
        PlanBeginDate: dateDaysAgo(begun - 5),
        PlanEndDate: dateDaysAgo(end),
        ActualBeginDate: dateDaysAgo(begun - 6),
        ActualEndDate: null,
        PlanWorkTime: begun - 5 - end,
        EstimatedConsultingFees: fee,
        CostBudget: Math.round(fee * 0.55),
        BuildingFloors: '地上 6 层，地下 2 层',
        BuildingHeight: '31.5 m',
        BuildingSize: `${size.toLocaleString('en')} ㎡`,
        Remark: category
      },
      SortNum: turn + 1,
      No: String(turn + 1),
      Description: '从方案估算到竣工结算全程驻场。'
    })
    storeLineMenu(line, project, [], [])
    const write = writer(ID, leader)
    // Only the stage of the construction drawing budget links to the parts. Their IDs are derived
    // with costLine, not with this file's line, because they belong to projects of that business
    // line.
    write(
      'CostEditingProjectStage',
      ...phases.map((Name, place) => ({
        Name,
        Remark: place ? '' : '含三个方案比选',
        CostProjectInfoExtends: Name === '施工图预算' ? parts.map(part => ({ ProjectInfo_ID: projectID(costLine, part) })) : []
      }))
    )
    // Six points are written for the first project and five for the second. Remarks appear at
    // places 0 and 3, attachments at the even places, and the others get the JSON text of an empty
    // list.
    write(
      'CostEditingProjectNews',
      ...pickCyclic(points, turn).map((Content, place) => ({
        Content,
        Remark: place % 3 ? '' : '已报委托方',
        AnnexFile: place % 2 ? '[]' : attachmentsJson(['quantities', '造价测算表'])
      }))
    )
    // The reduced fee is passed, not the contract amount, so that the receivables agree with the
    // estimated fee registered above.
    storeReceivables('CostEditing', project, ID, fee)
    storeDocuments('CostEditing', ID, leader)
  }
}
