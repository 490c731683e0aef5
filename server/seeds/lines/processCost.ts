/** Cost control from design to settlement. Phones can also edit this business line's records. */
import { attachmentsJson } from '../files'
import { type Line, type LineProject, projectID, storeLineMenu, storeLineProject, writer } from '../line'
import { dateDaysAgo, list, pickCyclic, stableId } from '../make'
import { contractID, contractName, controlContracts, feeOf } from '../office/contracts'
import { companyID, peopleJson } from '../people'
import { costLine, costProjects } from './cost'
import { storeDocuments } from './parts/documents'
import { storeReceivables } from './parts/money'

const line: Line = { type: 7, code: 'QG' }

const projects: LineProject[] = [
  {
    name: '临溪高铁站西广场全过程造价控制',
    unit: '临溪新城建设投资有限公司',
    leader: '陈思远',
    category: '全过程造价',
    begun: 240,
    done: 0,
    site: '临溪高铁站西广场综合体',
    scale: '143,000 ㎡'
  },
  {
    name: '滨江科创中心一期全过程造价控制',
    unit: '滨江科创园区开发有限公司',
    leader: '许静怡',
    category: '全过程造价',
    begun: 180,
    done: 0,
    site: '滨江科创中心一期',
    scale: '95,700 ㎡'
  }
]

const phases = ['方案估算', '初步设计概算', '施工图预算', '施工阶段控制', '竣工结算']
const points = [
  '幕墙单价高于指标 12 %，建议设计复核型材用量。',
  '地下室层高可优化 0.2 m，预计节约 180 万元。',
  '钢材调差以当月信息价为准，按月留存截图。',
  '甲供材料提前三个月锁价。',
  '暂估价材料须在招标后 15 日内完成认价。'
]

export default function processCost(): void {
  for (const [turn, project] of projects.entries()) {
    const { unit, leader, category, begun, site = '', scale } = project
    const signed = controlContracts[unit] ?? 0
    const fee = feeOf(signed)
    const ID = storeLineProject(line, project, turn, {
      registered: {
        ID: projectID(line, project),
        ContractName: contractName(signed),
        Contract_ID: contractID(companyID, signed),
        ConstructionProject: site,
        ConstructionProject_ID: stableId(site),
        ResidentUserInfo: peopleJson('许静怡', '高一鸣'),
        Department: '造价咨询部',
        Professional: '土建',
        Importance: turn ? '普通' : '重要',
        ReceiptTime: dateDaysAgo(begun),
        PlanCompletionTime: dateDaysAgo(begun - 600),
        PlanBeginDate: dateDaysAgo(begun - 5),
        PlanEndDate: dateDaysAgo(begun - 600),
        ActualBeginDate: dateDaysAgo(begun - 6),
        ActualEndDate: null,
        PlanWorkTime: 595,
        EstimatedConsultingFees: fee,
        CostBudget: Math.round(fee * 0.55),
        BuildingFloors: '地上 6 层，地下 2 层',
        BuildingHeight: '31.5 m',
        BuildingSize: scale,
        Remark: category
      },
      SortNum: turn + 1,
      No: String(turn + 1),
      Description: '从方案估算到竣工结算全程驻场。'
    })
    storeLineMenu(line, project, [], [])
    const write = writer(ID, leader)
    write(
      'CostEditingProjectStage',
      ...phases.map((Name, place) => ({
        Name,
        Remark: place ? '' : '含三个方案比选',
        // Each part is a cost-consulting project of its own.
        CostProjectInfoExtends: list(place < 3 ? 2 : 0, part => {
          const child = pickCyclic(costProjects, 2 + turn * 6 + place * 2 + part)
          return { ProjectInfo_ID: projectID(costLine, child) }
        })
      }))
    )
    write(
      'CostEditingProjectNews',
      ...list(24, place => ({
        Content: pickCyclic(points, place),
        Remark: place % 3 ? '' : '已报委托方',
        AnnexFile: place % 2 ? '[]' : attachmentsJson('quantities')
      }))
    )
    storeReceivables('CostEditing', { project: ID, unit, leader, fee })
    storeDocuments('CostEditing', ID, leader)
  }
}
