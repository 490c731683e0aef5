/** The organisation's contracts with its clients, which the ledgers of building sites, the office and the business lines share. */
import { dateDaysAgo, stableId } from './make'
import { companyID, type Name } from './people'

/** The services, each with its business line, the person in charge, and its category. */
const services = {
  全过程工程咨询: [0, '李慧敏', '全过程咨询'],
  'BIM 咨询服务': [0, '石明远', 'BIM 咨询'],
  造价咨询服务: [1, '陈思远', '造价咨询'],
  施工图预算编制: [1, '陈思远', '造价咨询'],
  竣工结算审核: [1, '许静怡', '造价咨询'],
  招标代理服务: [2, '林若溪', '招标代理'],
  可行性研究报告编制: [4, '潘书航', '投资咨询'],
  项目后评价: [4, '秦可欣', '投资咨询'],
  全过程造价控制: [7, '陈思远', '造价咨询'],
  监理服务: [8, '李慧敏', '工程监理']
} satisfies Record<string, [line: number, operator: Name, category: string]>
type Service = keyof typeof services

/** `received` is the share in per cent that the client has paid. Cost consulting projects have receipts of their own. */
type Terms = [service: Service, amount: number, signedDaysAgo: number, received?: number]

/** By client and by building project. Framework contracts belong to no project. */
const clients: Record<string, Record<string, Terms[]>> = {
  临溪新城建设投资有限公司: {
    临溪新城文化艺术中心: [
      ['可行性研究报告编制', 460_000, 975, 100],
      ['招标代理服务', 860_000, 520, 70],
      ['造价咨询服务', 3_260_000, 481, 40],
      ['监理服务', 6_180_000, 475, 40],
      ['BIM 咨询服务', 1_520_000, 400, 40]
    ],
    临溪高铁站西广场综合体: [
      ['全过程造价控制', 4_860_000, 918],
      ['监理服务', 6_280_000, 555, 30]
    ],
    云岭路综合管廊: [['招标代理服务', 380_000, 242, 30]],
    '': [['施工图预算编制', 360_000, 205]]
  },
  望山湖水务有限公司: {
    望山湖污水处理厂二期扩建工程: [['监理服务', 4_080_000, 263, 10]],
    '': [['竣工结算审核', 720_000, 296]]
  },
  北苑人才住房有限公司: {
    北苑人才公寓: [['监理服务', 5_640_000, 243, 10]],
    石桥头老旧小区改造: [['竣工结算审核', 550_800, 290]],
    '': [['施工图预算编制', 578_000, 101]]
  },
  青禾镇人民政府: {
    青禾镇中心小学迁建: [
      ['监理服务', 1_320_000, 1110, 97],
      ['竣工结算审核', 843_200, 156],
      ['项目后评价', 160_000, 66, 30]
    ]
  },
  临溪第三人民医院: {
    临溪第三人民医院扩建工程: [['全过程工程咨询', 13_780_000, 300, 40]],
    '': [['可行性研究报告编制', 320_000, 23]]
  },
  滨江科创园区开发有限公司: { 滨江科创中心一期: [['全过程造价控制', 3_940_000, 703]] },
  梧桐湾开发建设有限公司: {
    梧桐湾片区市政道路工程: [['监理服务', 1_860_000, 103, 10]],
    '': [['监理服务', 980_000, 34]]
  },
  南塘水务有限公司: { 南塘河水环境综合整治: [['可行性研究报告编制', 310_000, 420, 100]] },
  临溪档案馆: {
    临溪档案馆新馆: [
      ['可行性研究报告编制', 290_000, 166, 30],
      ['招标代理服务', 120_000, 67, 30],
      ['监理服务', 2_150_000, 12]
    ]
  },
  澄江置业有限公司: { '': [['造价咨询服务', 460_000, 45]] }
}

export interface OwnContract {
  ID: string
  name: string
  code: string
  client: string
  /** The name of the building project, or an empty text. */
  project: string
  service: Service
  line: number
  operator: Name
  category: string
  /** In yuan. */
  amount: number
  /** The number of days since it was signed. */
  signed: number
  received: number
}

/** Newest first. */
export const ownContracts: OwnContract[] = Object.entries(clients)
  .flatMap(([client, projects]) =>
    Object.entries(projects).flatMap(([project, all]) =>
      all.map(([service, amount, signed, received = 0]) => ({ client, project, service, amount, signed, received }))
    )
  )
  .toSorted((a, b) => a.signed - b.signed)
  .map((contract, turn) => {
    const { client, project, service, signed } = contract
    const [line, operator, category] = services[service]
    const name = `${project || client}${service}合同`
    const code = `YF-${dateDaysAgo(signed).slice(0, 4)}-${String(86 - turn).padStart(3, '0')}`
    return { ...contract, ID: stableId(companyID, 'business contract', name), name, code, line, operator, category }
  })

/** Returns the contract for a building project, or the framework contract with a client. Throws if there is none. */
export function ownContract(subject: string, service: Service): OwnContract {
  const found = ownContracts.find(contract => (contract.project || contract.client) === subject && contract.service === service)
  if (!found) throw new Error(`server/seeds/ownContracts.ts: no ${service} for ${subject}`)
  return found
}

/** Returns the contracts for a building project. */
export const ownContractsFor = (project: string): OwnContract[] => ownContracts.filter(contract => contract.project === project)
