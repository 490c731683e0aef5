/*
 * Creates the acceptance records of a site from a fixed list of examples. `seedSiteRecords` calls
 * back with the turn, the time and helpers for the site, and the callback picks one example and
 * turns it into the fields of a record. The builder depends on the kind of work on the main site,
 * but not on the smaller ones.
 */
import { builderOf } from '../calendar'
import { attachmentsJson, type FileKey } from '../files'
import { auditStatus, type Site, seedSiteRecords, type Where } from '../fill'
import { units } from '../people'

/**
 * `where` is spread into `place`, and its second item, if there is one, also names the work whose
 * builder is looked up. `qualified` is free text and can carry a condition, although it is stored
 * as `IsQualified`.
 */
interface Acceptance {
  name: string
  where: Where
  content: string
  qualified: string
  photos: FileKey[]
}

const acceptances: Acceptance[] = [
  {
    name: '钢筋隐蔽工程验收',
    where: ['顶板', '钢筋'],
    content: '钢筋品种、规格、数量、间距、接头位置和保护层，预埋件及预留洞口。',
    qualified: '合格',
    photos: ['deck', 'rebar']
  },
  {
    name: '模板工程验收',
    where: ['', '模板'],
    content: '架体间距、扫地杆、剪刀撑、立杆垂直度，模板拼缝和起拱。',
    qualified: '合格',
    photos: ['props']
  },
  {
    name: '沟槽验槽',
    where: ['', '沟槽支护'],
    content: '持力层土质、基底标高、平面尺寸及地下水情况，勘察、设计到场。',
    qualified: '合格，局部软弱土换填级配砂石 300 mm',
    photos: ['pit', 'pitPlan']
  },
  {
    name: '屋面防水分项验收',
    where: ['', '屋面防水'],
    content: '卷材搭接、附加层、收头和管根处理，蓄水 24 小时无渗漏。',
    qualified: '合格',
    photos: ['roof']
  },
  {
    name: '砌体样板验收',
    where: ['样板墙', '砌体'],
    content: '砌筑方式、拉结筋、构造柱马牙槎、顶部斜砌和灰缝饱满度。',
    qualified: '基本合格，顶部斜砌角度须统一为 60°',
    photos: ['brick']
  },
  {
    name: '钢结构预拼装验收',
    where: ['', '钢屋盖'],
    content: '构件编号、起拱值、接口错边和螺栓孔通过率。',
    qualified: '合格',
    photos: ['facade', 'hero']
  },
  {
    name: '材料进场验收',
    where: ['HRB400E Φ25 钢筋 58.6 t'],
    content: '合格证、质量证明书、外观、规格和数量，按批见证取样。',
    qualified: '资料齐全，复试报告合格后使用',
    photos: ['bars', 'testReport']
  },
  {
    name: '混凝土结构实体验收',
    where: ['', '实体检测'],
    content: '外观质量、截面尺寸、楼板厚度和同条件试块强度。',
    qualified: '不合格，剪力墙根部三处蜂窝须修补后复验',
    photos: ['defect', 'cubes']
  },
  {
    name: '塔式起重机附着验收',
    where: ['2 号塔机第 3 道附着'],
    content: '附着杆安装、垂直度、连接螺栓和安全装置，检测单位出具报告。',
    qualified: '合格',
    photos: ['aerial']
  }
]

export default (site: Site): void =>
  seedSiteRecords(site, 'ProjectAcceptance', '验收', 27, ({ turn, at, place, pick }) => {
    // The example is picked once, so that the name, the verdict and the photos of a record belong
    // together. Examples without a second item in `where`, such as the delivery of materials, look
    // up the builder with undefined, as the smaller sites do.
    const acceptance = pick(acceptances)
    return {
      Name: acceptance.name,
      AcceptanceSite: place(...acceptance.where),
      AcceptanceContent: acceptance.content,
      IsQualified: acceptance.qualified,
      ConstructionUnit: units(site.project, builderOf(site.isMain ? acceptance.where[1] : undefined)),
      SupervisingUnit: units(site.project, '岩帆工程咨询有限公司'),
      AcceptanceDate: at,
      AnnexFile: attachmentsJson(...acceptance.photos),
      AuditStatus: auditStatus(turn + 2)
    }
  })
