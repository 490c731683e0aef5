/** How a cost project is registered, and archived in the end. */
import { attachmentsJson } from '../../files'
import { type LineProject, writer } from '../../line'
import { dateDaysAgo, stableId } from '../../make'
import { peopleJson, userByName } from '../../people'
import { buildingProjects } from '../../projects'

/** Documents that were received or sent. The first one is the parent of the others. */
const listing = (project: string, version: string, names: string[]) =>
  names.map((Name, turn) => ({
    ID: stableId(project, version, Name),
    Parent_ID: turn ? stableId(project, version, names[0] ?? '') : null,
    Name,
    Number: 1 + (turn % 2),
    Pages: 12 + turn * 9,
    UserID: userByName('唐佳颖').ID,
    UserName: '唐佳颖',
    Remark: turn ? '' : '原件'
  }))

/** The professions, with the parts of a building or a site that belong to them. */
const professions: [name: string, parts: RegExp][] = [
  ['幕墙', /幕墙/],
  ['安装', /安装|智能化|照明|厨房|自控/],
  ['装饰', /装修|座椅|标识/],
  ['园林', /景观/],
  ['市政', /道路|管网|桥梁|排水/]
]

/** The registration of a project, when its documents were received. */
export function receipt(ID: string, { name, unit, contract, begun }: LineProject, SentAmount: number, ProjectScale: string): object {
  return {
    SourceBusiness: '公开招标',
    ConstructionProjectName: contract?.project || (buildingProjects.find(building => name.startsWith(building.name))?.name ?? name),
    ProjectScale,
    Construction: unit,
    DesignUnit: '望山建筑设计研究院',
    SupervisionUnit: '岩帆工程咨询有限公司',
    AuditUnit: '岩帆工程咨询有限公司',
    ConstructionUnit: '临溪建工集团有限公司',
    PreparationUnit: '临溪建工集团有限公司',
    OrzBusinessContract_ID: JSON.stringify(contract ? [contract.ID] : []),
    CollectionContractType: '单价合同',
    BeginDate: dateDaysAgo(begun),
    EndDate: dateDaysAgo(begun - 120),
    Department: '造价咨询部',
    Professional: professions.find(([, parts]) => parts.test(name))?.[0] ?? '土建',
    SentAmount,
    WorkTime: '120 天',
    Remark: '送审资料齐全，签证 12 份需补充影像。',
    AnnexFile: attachmentsJson(['contract', '送审资料移交单'], ['quantities', '送审结算书']),
    CostProjectListingVersions: [
      { Name: '第一次收件', CostListings: listing(ID, '第一次收件', ['竣工图纸', '建筑竣工图', '结构竣工图']) },
      { Name: '补充收件', CostListings: listing(ID, '补充收件', ['签证单', '材料认价单']) }
    ]
  }
}

/** The client's opinion, and the archive, of a project with its reports. */
export function storeArchive(ID: string, { leader, category, begun }: LineProject): void {
  const write = writer(ID, leader)
  write('CostProjectFeedback', {
    AnnexFile: attachmentsJson(['monthlyReport', '委托方意见反馈表']),
    Remark: '<p>委托方对时效表示满意，建议增加中期沟通。</p>'
  })
  write('CostProjectArchive', {
    ArchiveCode: `ZJ-D-${begun}`,
    FileLocation: 'B 区 3 柜 2 层',
    ArchiveType: category,
    ArchiveName: '冯雨晴',
    ArchiveAdministrator: '白晓峰',
    ArchiveCategory: '["纸质","电子"]',
    SourceBusiness: '唐佳颖',
    ArchiveDate: dateDaysAgo(3),
    CostProjectArchiveListings: listing(ID, '归档', ['审核报告', '工程量计算书', '往来函件']).map(row => ({
      ...row,
      UserName: peopleJson('冯雨晴')
    })),
    AnnexFile: attachmentsJson(['testReport', '审核报告（盖章版）'], ['quantities', '审定明细表'])
  })
}
