/** The building projects of full-process consulting. */
import { sumOf } from '@/entities/numbers'
import { personText } from '../people'
import { table } from '../rows'
import { opened } from './calendar'
import { attachmentsJson, type FileKey } from './files'
import { at, dateDaysAgo, stableId } from './make'
import { ownContractsFor } from './ownContracts'
import { companyID, type Name, userByName } from './people'

/**
 * `storeProject` turns each plan into a stored record, and `buildingProjects` exports a reduced
 * view of it. Days count backwards: a positive number lies in the past and a negative one in the
 * future, so `begun` must be greater than `ends`.
 */
interface Plan {
  /**
   * Doubles as the key: `stableId(name)` gives the project's ID and `ownContractsFor(name)` its
   * contracts, so a new name also means a new ID.
   */
  name: string
  short: string
  /** 在建, 竣工, 挂起, 待建 or 待验收. */
  status: 0 | 1 | 2 | 3 | 4
  /**
   * Longitude comes before latitude, and `storeProject` passes the pair on in this order as `Pos`.
   */
  place: [city: string, area: string, address: string, longitude: number, latitude: number]
  admin: Name
  consulting: string
  picture?: FileKey
  /** The type, the size in square metres and the investment in 万元. */
  scale: [kind: string, size: number, investment: number]
  /** The planned start and end, in days from today. */
  days: [begun: number, ends: number]
}

/**
 * The order matters. The first plan becomes `mainProject`, and the position sets the project code,
 * the focus flag and which project gets an annex.
 */
const plans: Plan[] = [
  {
    name: '临溪新城文化艺术中心',
    short: '文化艺术中心',
    status: 0,
    place: ['杭州市', '余杭区', '临溪大道与梧桐路交叉口', 120.02, 30.28],
    admin: '王建国',
    consulting: '全过程咨询',
    picture: 'hero',
    scale: ['建筑/公共建筑/文化建筑', 86_400, 66_800],
    days: [opened, -448]
  },
  {
    name: '望山湖污水处理厂二期扩建工程',
    short: '望山湖二期',
    status: 0,
    place: ['杭州市', '临平区', '望山湖路 18 号', 120.3, 30.42],
    admin: '丁卫东',
    consulting: '监理咨询',
    picture: 'pit',
    scale: ['市政/环境工程/污水处理', 32_600, 41_500],
    days: [250, -390]
  },
  {
    name: '北苑人才公寓',
    short: '北苑公寓',
    status: 0,
    place: ['杭州市', '拱墅区', '北苑街 66 号', 120.15, 30.33],
    admin: '孙晓燕',
    consulting: '监理咨询',
    picture: 'pour',
    scale: ['建筑/居住建筑/住宅', 118_200, 57_300],
    days: [230, -310]
  },
  {
    name: '青禾镇中心小学迁建',
    short: '青禾小学',
    status: 1,
    place: ['湖州市', '德清县', '青禾镇育才路 5 号', 119.97, 30.54],
    admin: '赵文博',
    consulting: '全过程咨询',
    picture: 'roof',
    scale: ['建筑/公共建筑/教育建筑', 24_800, 13_600],
    days: [1080, 215]
  },
  {
    name: '云岭路综合管廊',
    short: '云岭路管廊',
    status: 3,
    place: ['杭州市', '西湖区', '云岭路（文三路至天目山路）', 120.1, 30.27],
    admin: '陈思远',
    consulting: '招标代理',
    picture: 'aerial',
    scale: ['市政/管网工程/综合管廊', 38_700, 29_400],
    days: [-45, -640]
  },
  {
    name: '临溪第三人民医院扩建工程',
    short: '三院扩建',
    status: 0,
    place: ['杭州市', '余杭区', '康宁路 101 号', 119.98, 30.25],
    admin: '吴振宇',
    consulting: '全过程咨询',
    picture: 'deck',
    scale: ['建筑/公共建筑/医疗建筑', 72_000, 68_900],
    days: [264, -512]
  },
  {
    name: '梧桐湾片区市政道路工程',
    short: '梧桐湾道路',
    status: 0,
    place: ['嘉兴市', '桐乡市', '梧桐湾大道', 120.56, 30.63],
    admin: '丁卫东',
    consulting: '监理咨询',
    scale: ['市政/道路工程/城市道路', 96_500, 18_700],
    days: [98, -270]
  },
  {
    name: '南塘河水环境综合整治',
    short: '南塘河整治',
    status: 2,
    place: ['绍兴市', '柯桥区', '南塘河沿线', 120.49, 30.09],
    admin: '潘书航',
    consulting: '投资咨询',
    picture: 'aerial',
    scale: ['市政/水利工程/河道整治', 51_000, 22_300],
    days: [330, -120]
  },
  {
    name: '临溪高铁站西广场综合体',
    short: '西广场综合体',
    status: 0,
    place: ['杭州市', '余杭区', '站西路 1 号', 119.99, 30.3],
    admin: '李慧敏',
    consulting: '全过程咨询',
    picture: 'props',
    scale: ['建筑/公共建筑/交通建筑', 143_000, 158_000],
    days: [510, -600]
  },
  {
    name: '滨江科创中心一期',
    short: '科创中心一期',
    status: 0,
    place: ['杭州市', '滨江区', '江陵路 588 号', 120.21, 30.21],
    admin: '赵文博',
    consulting: '全过程咨询',
    picture: 'facade',
    scale: ['建筑/公共建筑/办公建筑', 95_700, 74_200],
    days: [295, -420]
  },
  {
    name: '石桥头老旧小区改造',
    short: '石桥头改造',
    status: 4,
    place: ['杭州市', '上城区', '石桥头 1 至 9 幢', 120.18, 30.25],
    admin: '许静怡',
    consulting: '造价咨询',
    picture: 'brick',
    scale: ['建筑/居住建筑/住宅', 38_900, 6_480],
    days: [402, 5]
  },
  {
    name: '临溪档案馆新馆',
    short: '档案馆新馆',
    status: 3,
    place: ['杭州市', '余杭区', '临溪大道 300 号', 120.03, 30.29],
    admin: '潘书航',
    consulting: '投资咨询',
    picture: 'hero',
    scale: ['建筑/公共建筑/文化建筑', 28_600, 21_900],
    days: [-300, -1040]
  }
]

/**
 * Evaluated once, on import. The client comes from the first of the organisation's own contracts
 * for the project, and is an empty string if there is none.
 */
export const buildingProjects = plans.map(({ name, place: [, area], admin, scale: [, size, investment], days: [begun, ends] }) => ({
  ID: stableId(name),
  name,
  client: ownContractsFor(name)[0]?.client ?? '',
  area,
  admin,
  size,
  investment,
  begun,
  ends
}))
/** Returns a building project by its name. Throws if there is none. */
export function buildingProject(name: string): (typeof buildingProjects)[number] {
  const found = buildingProjects.find(project => project.name === name)
  // A misspelt name stops the caller here, instead of letting an undefined project spread into
  // what is derived from it.
  if (!found) throw new Error(`server/seeds/projects.ts: no project ${name}`)
  return found
}
/** The project with long lists, for pagination. */
export const mainProject = stableId(plans[0]?.name ?? '')

function storeProject(plan: Plan, turn: number): void {
  const { name, short, status, place, admin, consulting, picture, scale, days } = plan
  // `Pos` collects what is left after the three address parts, which is `[longitude, latitude]`.
  const [City, Area, Address, ...Pos] = place
  const [kind, ProjectScale, InvestmentAmount] = scale
  const where = { Province: '浙江省', City, Area }
  const ID = stableId(name)
  const [begun, ends] = days
  // The organisation's own contracts, in 万元. They are paid as the works proceed.
  const ContractAmount = Math.round(sumOf(ownContractsFor(name).map(({ amount }) => amount)) / 10_000)
  // The completed amount follows the share of the planned time that has passed. With `days: [250,
  // -390]` that is 250 / 640, or about 39 % of the contract amount. The limits are needed at both
  // ends: `[1080, 215]` gives 1.25, which becomes 1, and `[-45, -640]` gives a negative share,
  // which becomes 0. The object is spread into the single scale and into the sum, so the two
  // agree.
  const amounts = {
    InvestmentAmount,
    ContractAmount,
    CompletedAmount: Math.round(ContractAmount * Math.min(Math.max(begun / (begun - ends), 0), 1))
  }
  // `turn` counts from 0, so the first project has the code YF-QZ-001, and every fourth one is in
  // focus. The creation date lies 30 days before the start, but at least 50 days back: a project
  // that starts in 45 days would otherwise have been created only 15 days before its start's
  // mirror in the future, not in the past.
  table('ProjectInfo').insert(companyID, {
    ID,
    Name: name,
    Organization_ID: companyID,
    ProjectType: 0,
    ProjectStatus: status,
    AdminID: userByName(admin).ID,
    AdminName: admin,
    ConsultationType: consulting,
    Picture: picture ? attachmentsJson(picture) : '[]',
    AnnexFile: turn ? '[]' : attachmentsJson('siteWalk'),
    PointCoordinates: JSON.stringify([{ Pos, Title: City + Area + Address }]),
    ProjectInfoSubTable: {
      ProjectStartDate: dateDaysAgo(begun),
      ProjectEndDate: dateDaysAgo(ends),
      ProjectCode: `YF-QZ-${String(turn + 1).padStart(3, '0')}`,
      Abbreviation: short,
      IsFocus: turn % 4 === 0,
      ConsultationType: consulting
    },
    ProjectInfoExtend: { ProjectStage: stages[status], ...where, Address },
    ProjectConstructionScales: [
      {
        ID: stableId(name, 'scale'),
        ProjectInfo_ID: ID,
        ProjectType: kind.split('/').at(-1),
        FullProjectType: kind,
        ScaleUnit: '㎡',
        Sort: 1,
        ProjectScale,
        ...amounts
      }
    ],
    ProjectConstructionScalesSum: [{ ScaleUnit: '㎡', ProjectScale, ...amounts }],
    CreatedTime: at(Math.max(begun, 20) + 30, '10:20'),
    CreatedBy: userByName('何志强').ID,
    CreatedUserInfo: personText(userByName('何志强'))
  })
}
/**
 * Indexed by `status`, so the order must follow the codes in `Plan`. A suspended project (2) shows
 * the same stage as one under construction (0).
 */
const stages = ['施工阶段', '运维阶段', '施工阶段', '招标采购', '竣工阶段']

/**
 * Passes the position in `plans` on as `turn`, from which the code, the focus flag and the annex
 * are derived.
 */
export function storeProjects(): void {
  for (const [turn, plan] of plans.entries()) storeProject(plan, turn)
}
