/*
 * Builds an organisation's customer records in two steps: customerUnits stores areas, customers,
 * partner firms and generated clients as rows of one entity, and customerRelations stores an
 * opportunity and a visit for each customer from `areas`. That table feeds both steps, because
 * `units` and `contacts` are flattened from it when the module loads. The steps pass nothing to
 * each other. Their rows are linked through unitID, so both need the same organisation and the
 * same spelling of a name. `chances` and `visits` are matched to customers by position alone.
 */
import { personText } from '../../people'
import { at, dateDaysAgo, list, pickCyclic, stableId } from '../make'
import { type Name, userByName } from '../people'
import { buildingProjects } from '../projects'
import { store } from '../store'

/** Areas with the person responsible for them, and their units with a contact. */
const areas: Record<
  string,
  { responsible: Name; kind: string; street: string; units: [name: string, categories: string, contact: string, duties: string][] }
> = {
  余杭片区: {
    responsible: '林若溪',
    kind: '财政',
    street: '杭州市余杭区临溪大道',
    units: [
      ['临溪新城建设投资有限公司', '委托单位 建设单位', '方国平', '项目负责人'],
      ['临溪第三人民医院', '委托单位', '裴文静', '基建科科长'],
      ['临溪档案馆', '委托单位 建设单位', '窦建民', '办公室主任'],
      ['望山湖水务有限公司', '委托单位 建设单位', '霍志远', '工程部经理']
    ]
  },
  滨江片区: {
    responsible: '陈思远',
    kind: '地产',
    street: '杭州市滨江区江陵路',
    units: [
      ['滨江科创园区开发有限公司', '委托单位 建设单位', '沙玉婷', '成本经理'],
      ['澄江置业有限公司', '委托单位 建设单位', '殷浩', '成本总监'],
      ['北苑人才住房有限公司', '委托单位', '柴丽娜', '合约主管']
    ]
  },
  湖州片区: {
    responsible: '潘书航',
    kind: '财政',
    street: '湖州市德清县青禾镇育才路',
    units: [
      ['青禾镇人民政府', '委托单位 建设单位', '郁建华', '副镇长'],
      ['青禾城建发展有限公司', '委托单位', '向晓东', '前期部经理']
    ]
  },
  嘉兴片区: {
    responsible: '罗子昂',
    kind: '财政',
    street: '嘉兴市桐乡市梧桐湾大道',
    units: [
      ['梧桐湾开发建设有限公司', '委托单位 建设单位', '盛佳宁', '工程部经理'],
      ['梧桐湾交通建设有限公司', '委托单位', '华志明', '招标主管']
    ]
  }
}
/**
 * These firms are stored after the areas and their customers and so take the codes KH-016 to
 * KH-022. A firm added here shifts the codes of the generated clients that follow.
 */
const partners = [
  '临溪建工集团有限公司',
  '望山建筑设计研究院',
  '云岭钢结构工程有限公司',
  '磐基岩土工程有限公司',
  '明衡施工图审查有限公司',
  '长岭工程有限公司',
  '望海建设有限公司'
]

/**
 * Areas, customers and the other firms share this one namespace, so two of them with the same name
 * in one organisation would get the same ID.
 */
export const unitID = (organisation: string, name: string): string => stableId(organisation, 'customer', name)
const units = Object.values(areas).flatMap(({ units }) => units.map(([name]) => name))
/** Customers in turn. */
export const customer = (turn: number): string => pickCyclic(units, turn)
/**
 * The gap in the pattern skips the categories. If a name occurred twice, the later contact would
 * win.
 */
const contacts = new Map(Object.values(areas).flatMap(({ units }) => units.map(([name, , contact]) => [name, contact] as const)))
/** The contact of a customer. */
export const contactOf = (name: string): string => contacts.get(name) ?? '徐立新'
/**
 * The number depends on the position in `units`: the first customer is 17 above the base, the
 * second 34. For an unknown name indexOf gives -1, which leaves the base itself.
 */
export const phoneOf = (name: string): string => String(13800004001 + (units.indexOf(name) + 1) * 17)

/**
 * Defaults that are spread before the specific fields, so a customer within an area can replace
 * the blank AreaID.
 */
const empty = { Email: '', PostalCode: '311100', IsAvailable: true, IsBlackList: false, Remark: '', TaxNumber: '', AreaID: '' }

function customerUnits(organisation: string): void {
  const common = { by: '夏雨薇', at: at(260, '10:00') } as const
  let count = 0
  // Stores one row per call and raises the shared counter, so the order of the calls decides the
  // codes. The first area is KH-001, its four customers are KH-002 to KH-005, and the next area is
  // KH-006. `fields` comes last and overrides the defaults.
  const add = (name: string, fields: object) =>
    store('OrzCommissionedUnit', organisation, [
      {
        ...common,
        ...empty,
        ID: unitID(organisation, name),
        Name: name,
        Code: `KH-${String(++count).padStart(3, '0')}`,
        ...fields
      }
    ])
  const contact = (unit: string, Duties: string) => ({
    Name: contactOf(unit),
    CellPhoneNumber: phoneOf(unit),
    PhoneNumber: '0571-88001234',
    Email: '',
    DepartName: '工程部',
    Duties,
    Address: '',
    Remark: '',
    IsDefault: true
  })
  for (const [area, { responsible, kind, street, units }] of Object.entries(areas)) {
    const person = { Responsible: responsible, Responsible_ID: userByName(responsible).ID }
    add(area, {
      ...person,
      IsArea: true,
      AreaType: kind,
      Parent_ID: null,
      BusinessCategory: '[]',
      Address: '',
      Rating: 0,
      OrzCommissionedContacts: []
    })
    // `turn` restarts in each area. The third customer of an area has turn 2, which gives house
    // number 116 and rating 5; the fourth has turn 3 and is back at rating 3.
    for (const [turn, [name, categories, , duties]] of units.entries())
      add(name, {
        ...person,
        IsArea: false,
        Parent_ID: unitID(organisation, area),
        AreaID: unitID(organisation, area),
        BusinessCategory: JSON.stringify(categories.split(' ')),
        Address: `浙江省${street} ${100 + turn * 8} 号`,
        Rating: 3 + (turn % 3),
        OrzCommissionedContacts: [contact(name, duties)]
      })
  }
  for (const [turn, name] of partners.entries())
    add(name, {
      IsArea: false,
      Parent_ID: null,
      BusinessCategory: JSON.stringify([pickCyclic(['施工单位', '设计单位', '施工单位', '审核单位'], turn)]),
      Address: '',
      Rating: 4,
      OrzCommissionedContacts: []
    })
  // The first part changes with each turn and the second after every four, so the 16 names are all
  // different. Turn 11 combines 南塘 with 水务, the client that ownContracts also names.
  for (const name of list(
    16,
    turn =>
      `${pickCyclic(['青岚', '澄江', '石桥', '南塘'], turn)}${pickCyclic(['城建', '交建', '水务', '文旅'], Math.floor(turn / 4))}有限公司`
  ))
    add(name, { IsArea: false, Parent_ID: null, BusinessCategory: '["委托单位"]', Address: '', Rating: 2, OrzCommissionedContacts: [] })
}

/** The building project that each customer plans, in the order of `units`. */
const chances: [info: string, plan: string][] = [
  ['拟建文化公园配套停车楼，总投资约 1.2 亿元，年内立项。', '先提供投资估算服务，争取全过程咨询。'],
  ['住院楼二期进入可研阶段，需要造价与招标打包服务。', '邀请参观临溪新城项目，递交业绩材料。'],
  ['新馆库房恒温恒湿改造，预算待定。', '请安装专业先到现场踏勘，一周内报方案。'],
  ['二期管网改造分三个标段，监理同时招标。', '联合本地单位投标，重点突出旁站信息化。'],
  ['老厂区改造为产业园，需要可行性研究。', '由投资咨询部先做两页测算。'],
  ['新拿住宅地块，需要目标成本测算。', '提供同类项目的造价指标，约成本总监面谈。'],
  ['人才公寓三期开工在即，需要全过程造价控制。', '沿用二期团队，费率保持不变。'],
  ['学校迁建结算审计，时间紧。', '承诺 30 天出初稿，安排三人专班。'],
  ['老旧小区改造打包立项，共 14 个小区。', '先协助编制投资估算，再谈招标代理。'],
  ['湾区展示中心年内开工，需要监理单位。', '邀请观摩样板工地，递交监理大纲。'],
  ['三条市政道路同时启动，需要招标代理。', '排出招标计划表，说明最短工期。']
]
/** A visit to each customer. */
const visits: [purpose: string, follow: string][] = [
  ['沟通停车楼项目的服务范围和取费', '三日内提交服务建议书'],
  ['介绍医疗建筑造价业绩，了解二期床位规模', '递交业绩和团队简历'],
  ['踏勘旧库房，了解搬迁时间', '安装专业出一份改造方案'],
  ['回访监理服务，听取二期管网的意见', '意见转项目部，一周内答复'],
  ['汇报控制价编制进度，确认精装修标准', '按新标准调整材料价'],
  ['了解新地块的开发节奏', '准备同类住宅的造价指标'],
  ['商谈三期全过程造价控制的费率', '草拟补充协议'],
  ['协调结算审核争议事项', '补充计算依据'],
  ['介绍老旧小区改造的打包招标经验', '提供两份招标文件样本'],
  ['邀请参加样板工地观摩', '确认参加人数和车辆'],
  ['讨论三条道路的招标时间', '编制招标计划表']
]

function customerRelations(organisation: string): void {
  const authors: Name[] = ['林若溪', '潘书航', '陈思远', '李慧敏']
  // Entry `turn` belongs to customer `turn`, so reordering `areas` moves the texts to other
  // customers. The project is the first one whose client has this name, or null. Turn 0 is the
  // most recent, and the reversal stores the oldest row first.
  store(
    'OrzCustomerOpportunities',
    organisation,
    chances
      .map(([OpportunityInfo, PRPlan], turn) => ({
        by: pickCyclic(authors, turn),
        at: at(turn * 9, '10:30'),
        OrzCommissionedUnit_ID: unitID(organisation, customer(turn)),
        KeyPerson: contactOf(customer(turn)),
        ConstructionProjectInfo_ID: buildingProjects.find(({ client }) => client === customer(turn))?.ID ?? null,
        OpportunityInfo,
        PRPlan,
        AuditStatus: pickCyclic([0, 2, 3, 3, 1, 4, 5, 3], turn)
      }))
      .toReversed()
  )
  // The next visit is 61 days after the recorded one. For turn 0 the visit was yesterday and the
  // next is 60 days ahead; from turn 8 on, the next date is already past, 4 days ago for turn 8.
  store(
    'OrzCustomerVisitRecord',
    organisation,
    visits
      .map(([VisitContent, followedContent], turn) => ({
        by: pickCyclic(authors, turn),
        at: at(turn * 8 + 1, '17:10'),
        VisitDate: dateDaysAgo(turn * 8 + 1),
        VisitContent,
        OrzCommissionedUnit_ID: unitID(organisation, customer(turn)),
        Interviewee: personText({ ID: '', UserName: contactOf(customer(turn)) }),
        followedContent,
        NextVisitDate: dateDaysAgo(turn * 8 - 60)
      }))
      .toReversed()
  )
}

export default [customerUnits, customerRelations]
