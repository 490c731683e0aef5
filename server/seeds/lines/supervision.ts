/** Supervision contracts of the organisation. */
import { attachmentsJson } from '../files'
import { type Entry, type Line, type LineProject, storeLineMenu, storeLineProject, writer } from '../line'
import { dateDaysAgo, list, pickCyclic, stableId } from '../make'
import { userByName } from '../people'
import { storeDocuments } from './parts/documents'

const line: Line = { type: 8, code: 'JL' }

const entries: Entry[] = [
  ['项目收件', '/SupervisorProjectReceipt', 'PROJECT_GENEINFO'],
  ['项目合同', '/SupervisorProjectContract', 'PROJECT_CONTACT'],
  ['准备阶段', '/SupervisorPreparationPeriod', 'PROJECT_PLAN'],
  ['施工阶段', '/SupervisorConstructionPeriod', 'PROJECT_BUIDER'],
  ['竣工阶段', '/SupervisorCompletionPeriod', 'PROJECY_ACCEPTANCE'],
  ['保修阶段', '/SupervisorPageSummary/3', 'PROJECT_COMMON'],
  ['项目资料', '/PublicProjectDocument'],
  ['项目归档', '/SupervisorProjectArchive', 'PROJECT_DOCUMENT']
]

const projects: LineProject[] = [
  { name: '望山湖污水处理厂二期监理', unit: '望山湖水务有限公司', leader: '丁卫东', category: '工程监理', begun: 265, done: 0 },
  { name: '梧桐湾片区道路监理', unit: '梧桐湾开发建设有限公司', leader: '王建国', category: '工程监理', begun: 105, done: 0 }
]

const files: Record<string, string[]> = {
  准备阶段: ['监理规划', '监理实施细则', '第一次工地会议纪要', '施工组织设计审查意见'],
  施工阶段: ['监理月报', '旁站记录汇总', '监理通知单汇总', '工程计量签认单'],
  竣工阶段: ['质量评估报告', '竣工预验收记录', '监理工作总结'],
  保修阶段: ['保修期回访记录', '缺陷处理确认单']
}

export default function supervisionContracts(): void {
  for (const [turn, project] of projects.entries()) {
    const { name, unit, leader, begun } = project
    const common = { Remark: '<p>总监每周到岗不少于 4 天。</p>', AnnexFile: attachmentsJson(['contract', '监理合同']) }
    const ID = storeLineProject(line, project, turn, {
      registered: {
        ...common,
        OrzBusinessContracts: [{ Name: `${name}合同` }],
        ReceiptDate: dateDaysAgo(begun),
        BeginDate: dateDaysAgo(begun - 5),
        EndDate: dateDaysAgo(begun - 600),
        WorkTime: '595 天',
        Department: '工程监理部',
        ConstructionProject: { Name: name.replace('监理', '工程') }
      }
    })
    storeLineMenu(line, project, entries, [])
    const write = writer(ID, leader)
    write('SupervisionProjectContractRelation', {
      ...common,
      Name: `${name}合同`,
      ContractCode: `YF-JL-${String(24 - turn)}`,
      ContractType: '单项合同',
      RegistrationDate: dateDaysAgo(begun),
      SigningDate: dateDaysAgo(begun - 2),
      ValidityStartDate: dateDaysAgo(begun - 5),
      ValidityEndDate: dateDaysAgo(begun - 600),
      ContractAmount: 3_280_000,
      CustomerUnitName: unit,
      Operator: '李慧敏',
      Depart: '工程监理部',
      AgentCharges: '固定总价'
    })
    write('SupervisionProjectArchive', {
      ...common,
      ArchiveCode: `JL-D-${begun}`,
      ArchivePosition: 'C 区 1 柜',
      ArchiveType: '监理资料',
      Archive_ID: userByName('冯雨晴').ID,
      ArchiveCategory: '["纸质","电子"]'
    })
    for (const [DurationCategory, [phase, names]] of Object.entries(files).entries()) {
      const version = stableId(ID, 'version', phase)
      write(
        'SupervisionProjectDurationVersion',
        { ID: version, Name: phase, Parent_ID: null, Parent: null, DurationCategory },
        { ID: stableId(version, 'below'), Name: '土建专业', Parent_ID: version, Parent: { ID: version, Name: phase }, DurationCategory }
      )
      write(
        'SupervisionProjectDuration',
        ...list(names.length * 4, place => ({
          Remark: place % 4 ? '' : '<p>总监已审核签字。</p>',
          Name: `${pickCyclic(names, place)}（${Math.floor(place / names.length) + 1}）`,
          UserName: leader,
          DurationCategory,
          SupervisionProjectDurationVersion_ID: place % 2 ? stableId(version, 'below') : version,
          Sort: place + 1,
          AnnexFile: attachmentsJson(['monthlyReport', pickCyclic(names, place)])
        }))
      )
    }
    storeDocuments('Supervision', ID, leader)
  }
}
