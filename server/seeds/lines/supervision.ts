/** Supervision contracts of the organisation. */
import { attachmentsJson } from '../files'
import { commissioned, type Entry, type Line, type LineProject, storeLineMenu, storeLineProject, writer } from '../line'
import { at, dateDaysAgo, list, stableId } from '../make'
import { userByName } from '../people'
import { buildingProject } from '../projects'
import { storeDocuments } from './parts/documents'

const line: Line = { type: 8, code: 'JL' }

/**
 * Each entry holds a name, a page path and a module key, and the key may be absent, as for 项目资料.
 * PROJECT_BUIDER and PROJECY_ACCEPTANCE are spelled just as in menuGroups.ts.
 */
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

/** The projects, each with its building project. */
const sites = {
  梧桐湾片区道路监理: '梧桐湾片区市政道路工程',
  北苑人才公寓监理: '北苑人才公寓',
  望山湖污水处理厂二期监理: '望山湖污水处理厂二期扩建工程',
  青禾镇中心小学监理: '青禾镇中心小学迁建'
}

/** The phases with their documents, the day on which the first one is written, and the days until the next one. */
const phases: [name: string, documents: (months: number) => string[], written: (begun: number, ends: number) => number, every: number][] = [
  ['准备阶段', () => ['监理规划', '监理实施细则', '施工组织设计审查意见', '第一次工地会议纪要'], begun => begun + 6, 2],
  [
    '施工阶段',
    months => [...list(months, month => `监理月报（第 ${month + 1} 期）`), '旁站记录汇总', '监理通知单汇总', '工程计量签认单'],
    begun => begun - 30,
    30
  ],
  ['竣工阶段', () => ['竣工预验收记录', '质量评估报告', '监理工作总结'], (_, ends) => ends + 15, 5],
  ['保修阶段', () => ['保修期回访记录', '缺陷处理确认单'], (_, ends) => ends - 90, 30]
]

export default function supervisionContracts(): void {
  for (const [turn, [name, siteName]] of Object.entries(sites).entries()) {
    // These two times belong to the building works and count days ago. The supervision project
    // itself begins with the signing of its contract, so `begun` and `project.begun` are different
    // values.
    const { admin: leader, begun, ends } = buildingProject(siteName)
    const { unit, contract } = commissioned(siteName, '监理服务')
    // A negative `ends` is a planned end in the future, and 0 means today, which still counts as
    // running. The flag decides both the status and how many phases get documents.
    const isOver = ends > 0
    const project: LineProject = {
      name,
      unit,
      contract,
      leader,
      category: '工程监理',
      begun: contract.signed,
      done: 0,
      status: isOver ? 1 : 0
    }
    // The remark and the attachment are shared by the registration, the contract and the archive
    // record. Each spreads them first, so a field of its own with the same name would win.
    const common = { Remark: '<p>总监每周到岗不少于 4 天。</p>', AnnexFile: attachmentsJson(['contract', '监理合同']) }
    // The working time is a difference of days ago: works begun 500 days ago that end in 100 days
    // (ends -100) give 600 days.
    const ID = storeLineProject(line, project, turn, {
      registered: {
        ...common,
        OrzBusinessContracts: [{ Name: contract.name }],
        ReceiptDate: dateDaysAgo(contract.signed),
        BeginDate: dateDaysAgo(begun),
        EndDate: dateDaysAgo(ends),
        WorkTime: `${begun - ends} 天`,
        Department: '工程监理部',
        ConstructionProject: { Name: siteName }
      }
    })
    storeLineMenu(line, project, entries, [])
    const write = writer(ID, leader)
    write('SupervisionProjectContractRelation', {
      ...common,
      Name: contract.name,
      ContractCode: contract.code,
      ContractType: '单项合同',
      RegistrationDate: dateDaysAgo(contract.signed),
      SigningDate: dateDaysAgo(contract.signed),
      ValidityStartDate: dateDaysAgo(contract.signed - 5),
      ValidityEndDate: dateDaysAgo(ends),
      ContractAmount: contract.amount,
      CustomerUnitName: unit,
      Operator: contract.operator,
      Depart: '工程监理部',
      AgentCharges: '固定总价'
    })
    // This record is written for running projects too, as it doesn't depend on `isOver`. The code
    // contains the start of the works in days ago, such as JL-D-500.
    write('SupervisionProjectArchive', {
      ...common,
      ArchiveCode: `JL-D-${begun}`,
      ArchivePosition: 'C 区 1 柜',
      ArchiveType: '监理资料',
      Archive_ID: userByName('冯雨晴').ID,
      ArchiveCategory: '["纸质","电子"]'
    })
    // Finished works get all four phases, since slice up to undefined keeps the whole list, and
    // running ones only preparation and construction. The index is stored as DurationCategory, so
    // reordering `phases` changes the category of the documents.
    for (const [DurationCategory, [phase, documents, written, every]] of phases.slice(0, isOver ? undefined : 2).entries()) {
      // Only the construction phase uses this number of months. Works begun 500 days ago and still
      // running give floor(500 / 30) = 16 monthly reports; if they began 700 and ended 100 days
      // ago, it's 20.
      const names = documents(Math.floor((begun - Math.max(ends, 0)) / 30))
      // The ID is derived from project and phase, so the child version and the documents below can
      // refer to it without reading anything back.
      const version = stableId(ID, 'version', phase)
      write(
        'SupervisionProjectDurationVersion',
        { ID: version, Name: phase, Parent_ID: null, Parent: null, DurationCategory },
        { ID: stableId(version, 'below'), Name: '土建专业', Parent_ID: version, Parent: { ID: version, Name: phase }, DurationCategory }
      )
      // The documents are spaced `every` days apart, but none is later than yesterday. With 16
      // reports from day 470 on, the last is 20 days old; the next document would fall on day -10
      // and is moved to day 1. Several may share that time, so Sort keeps their order. Odd places
      // go to the version below, even ones to the main version.
      write(
        'SupervisionProjectDuration',
        ...names.map((name, place) => ({
          at: at(Math.max(written(begun, ends) - place * every, 1), '14:20'),
          Remark: place % 4 ? '' : '<p>总监已审核签字。</p>',
          Name: name,
          UserName: leader,
          DurationCategory,
          SupervisionProjectDurationVersion_ID: place % 2 ? stableId(version, 'below') : version,
          Sort: place + 1,
          AnnexFile: attachmentsJson(['monthlyReport', name])
        }))
      )
    }
    storeDocuments('Supervision', ID, leader)
  }
}
