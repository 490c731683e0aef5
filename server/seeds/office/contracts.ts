import { attachmentsJson } from '../files'
import { at, dateDaysAgo, list, pickCyclic, stableId } from '../make'
import { choices } from '../officeSettings'
import { type Name, userByName } from '../people'
import { store } from '../store'
import { contactOf, customer, phoneOf, unitID } from './customers'

/** The service, its business line, the person in charge there, and its fee. */
const services: [service: string, line: number, operator: Name, depart: string, category: string, fee: number][] = [
  ['全过程工程咨询', 0, '李慧敏', '工程监理部', '全过程咨询', 8_960_000],
  ['工程监理', 8, '王建国', '工程监理部', '工程监理', 3_280_000],
  ['施工图预算编制', 1, '陈思远', '造价咨询部', '造价咨询', 460_000],
  ['竣工结算审核', 1, '许静怡', '造价咨询部', '造价咨询', 720_000],
  ['招标代理', 2, '林若溪', '招标代理部', '招标代理', 380_000],
  ['可行性研究报告编制', 4, '潘书航', '投资咨询部', '投资咨询', 290_000],
  ['全过程造价控制', 7, '陈思远', '造价咨询部', '造价咨询', 1_860_000]
]

/** Contracts with business line projects: the contract's index by client. */
export const clientContracts: Record<string, number> = {
  青禾镇人民政府: 10,
  临溪新城建设投资有限公司: 9,
  北苑人才住房有限公司: 17,
  滨江科创园区开发有限公司: 23,
  望山湖水务有限公司: 24
}
export const controlContracts: Record<string, number> = { 临溪新城建设投资有限公司: 6, 滨江科创园区开发有限公司: 13 }
const clients = new Map([clientContracts, controlContracts].flatMap(Object.entries<number>).map(([unit, turn]) => [turn, unit]))
/** Amounts of framework contracts, which have many projects. */
const frames: Record<number, number> = { 9: 1_460_000, 17: 1_680_000, 23: 1_640_000, 24: 1_520_000 }

const signedOn = (turn: number): number => 12 + turn * 11
export const contractID = (organisation: string, turn: number): string => stableId(organisation, 'business contract', turn)
export const codeOf = (turn: number): string => `YF-${dateDaysAgo(signedOn(turn)).slice(0, 4)}-${String(86 - turn).padStart(3, '0')}`
export const feeOf = (turn: number): number => frames[turn] ?? pickCyclic(services, turn)[5] + turn * 12_000
const clientOf = (turn: number): string => clients.get(turn) ?? customer(turn)
export const contractName = (turn: number): string => `${clientOf(turn)}${pickCyclic(services, turn)[0]}合同`

/** Authorities and public institutions invest public money, and the developers among the customers are state-owned. */
const businessOf = (client: string) =>
  pickCyclic(choices.ExternalBusinessType, client.startsWith('澄江') ? 2 : Number(client.endsWith('有限公司')))

export default function businessContracts(organisation: string): void {
  const contract = (
    turn: number,
    [service, line, operator, depart, category]: (typeof services)[number],
    parent?: { ID: string; Name: string; ContractCode: string }
  ) => {
    const CustomerUnitName = clientOf(turn)
    const isSigned = turn > 3
    const signed = signedOn(turn)
    const amount = feeOf(turn) / (parent ? 20 : 1)
    return {
      by: operator,
      at: at(signed, '14:30'),
      Name: parent ? `${service}补充协议` : contractName(turn),
      Parent_ID: parent?.ID ?? null,
      ParentName: parent?.Name ?? '',
      CodeDate: dateDaysAgo(signed),
      ContractCode: parent ? `${parent.ContractCode}-1` : codeOf(turn),
      CustomerUnit: unitID(organisation, CustomerUnitName),
      CustomerUnitName,
      DelegateContact: contactOf(CustomerUnitName),
      ContactInfo: phoneOf(CustomerUnitName),
      RegistrationDate: dateDaysAgo(signed - 1),
      IsSupplemented: Boolean(parent),
      // The contract picker of process cost projects offers category "1" only.
      ContractCategory: JSON.stringify(line === 7 ? ['1', '7'] : [String(line)]),
      ContractStatus: isSigned ? 2 + Number(turn > 18) : turn % 2,
      Operator: operator,
      OperatorID: userByName(operator).ID,
      Depart: depart,
      ConsultationType: JSON.stringify([category]),
      Professional: JSON.stringify(choices.Professional.slice(turn % 3, 2 + (turn % 4))),
      ExternalBusiness: JSON.stringify([businessOf(CustomerUnitName)]),
      ContractType: pickCyclic(choices.CostContractCategory, turn),
      ContractAmount: amount,
      // Contracts with projects get their receipts from these projects.
      EarlierReceipts: isSigned && !clients.has(turn) ? Math.round(amount * Math.min(0.1 + turn * 0.035, 0.97)) : 0,
      Expenditure: isSigned ? Math.round(amount * 0.42) : 0,
      IsValidityStartDate: isSigned,
      SigningDate: isSigned ? dateDaysAgo(signed - 3) : null,
      ValidityStartDate: dateDaysAgo(signed - 5),
      ValidityEndDate: dateDaysAgo(signed - 370),
      Payer: CustomerUnitName,
      ChargeType: pickCyclic(choices.TenderChargeType, turn),
      AgentCharges: '按合同附件二',
      ContractNumber: '6',
      ContractRange: `${service}及约定的现场服务。`,
      ContractSend: isSigned,
      ContractSendCount: isSigned ? '4' : '',
      SendDate: isSigned ? dateDaysAgo(signed - 2) : null,
      SendUserName: isSigned ? '夏雨薇' : '',
      ContractRetake: turn > 8,
      ContractRetakeCount: turn > 8 ? '2' : '',
      RetakeDate: turn > 8 ? dateDaysAgo(signed - 16) : null,
      RetakeUserName: turn > 8 ? '白晓峰' : '',
      Remark: turn % 3 ? '' : '<p>付款节点：签订付 <b>30 %</b>，成果交付付至 80 %，验收后付清。</p>',
      AnnexFile: attachmentsJson(['contract', `${service}合同`]),
      AuditStatus: isSigned ? 3 : pickCyclic([0, 2, 1, 4], turn)
    }
  }
  const all = list(30, turn => ({ ...contract(turn, pickCyclic(services, turn)), ID: contractID(organisation, turn) }))
  const under = (parents: typeof all) =>
    parents.map((parent, i) => ({ ...contract(i + 4, pickCyclic(services, i + 4), parent), ID: stableId(parent.ID, 'part') }))
  const below = under(all.slice(4, 9))
  store('OrzBusinessContract', organisation, [...all, ...below, ...under(below.slice(0, 1))].toReversed())
}
