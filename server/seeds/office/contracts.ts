/*
 * Stores the organisation's own contracts together with supplementary agreements to some of them.
 * A supplement is first derived from its parent as a contract of its own, then goes through the
 * same row builder, where the parent passed along links the two. Status, dispatch and approval
 * follow from how long ago a contract was signed and what percentage was received. All rows are
 * stored in a single call.
 */
import { attachmentsJson } from '../files'
import { at, dateDaysAgo, pickCyclic, stableId } from '../make'
import { choices } from '../officeSettings'
import { type OwnContract, ownContract, ownContracts } from '../ownContracts'
import { departOf, userByName } from '../people'
import { store } from '../store'
import { contactOf, phoneOf, unitID } from './customers'

/** Authorities and public institutions invest public money, and the developers among the customers are state-owned. */
const businessOf = (client: string) =>
  pickCyclic(choices.ExternalBusinessType, client.startsWith('澄江') ? 2 : Number(client.endsWith('有限公司')))

/**
 * A contract of 1,000,000 signed 300 days ago gives a supplement of 50,000 signed 150 days ago.
 * The ID depends only on the parent's, so a second supplement to the same parent would get the
 * same ID.
 */
const supplement = (parent: OwnContract): OwnContract => ({
  ...parent,
  ID: stableId(parent.ID, 'part'),
  name: `${parent.service}补充协议`,
  code: `${parent.code}-1`,
  amount: parent.amount / 20,
  signed: Math.round(parent.signed / 2),
  received: 0
})

export default function businessContracts(organisation: string): void {
  const row = (contract: OwnContract, turn: number, parent?: OwnContract) => {
    const { ID, name, code, client, project, service, line, operator, category, amount, signed, received } = contract
    // The newest contracts are still being negotiated.
    const isSigned = signed > 60
    // `received` is a percentage, so 97 or more counts as paid up. Supplements start at 0 and
    // never get there.
    const isOver = received >= 97
    // Signed contracts have status 2, or 3 when paid up; the others alternate between 0 and 1.
    // Expenditure grows with age: 400 days give 25 % of the amount, and from 992 days on it stays
    // at 62 %. Dispatch and return fall 2 and 16 days after signing, which is always past, as
    // signed contracts are over 60 days old.
    return {
      by: operator,
      at: at(signed, '14:30'),
      ID,
      Name: name,
      Parent_ID: parent?.ID ?? null,
      ParentName: parent?.name ?? '',
      CodeDate: dateDaysAgo(signed),
      ContractCode: code,
      CustomerUnit: unitID(organisation, client),
      CustomerUnitName: client,
      DelegateContact: contactOf(client),
      ContactInfo: phoneOf(client),
      RegistrationDate: dateDaysAgo(signed),
      IsSupplemented: Boolean(parent),
      // The contract picker of process cost projects offers category "1" only.
      ContractCategory: JSON.stringify(line === 7 ? ['1', '7'] : [String(line)]),
      ContractStatus: isSigned ? 2 + Number(isOver) : turn % 2,
      Operator: operator,
      OperatorID: userByName(operator).ID,
      Depart: departOf(operator),
      ConsultationType: JSON.stringify([category]),
      Professional: JSON.stringify(choices.Professional.slice(turn % 3, 2 + (turn % 4))),
      ExternalBusiness: JSON.stringify([businessOf(client)]),
      ContractType: choices.CostContractCategory[project ? 0 : 1],
      ContractAmount: amount,
      EarlierReceipts: (amount * received) / 100,
      Expenditure: isSigned ? Math.round(amount * Math.min(signed / 1600, 0.62)) : 0,
      IsValidityStartDate: isSigned,
      SigningDate: isSigned ? dateDaysAgo(signed) : null,
      ValidityStartDate: dateDaysAgo(signed - 5),
      ValidityEndDate: dateDaysAgo(isOver ? 30 : -370),
      Payer: client,
      ChargeType: choices.TenderChargeType[service === '招标代理服务' ? 0 : 1],
      AgentCharges: '按合同附件二',
      ContractNumber: '6',
      ContractRange: `${service}及约定的现场服务。`,
      ContractSend: isSigned,
      ContractSendCount: isSigned ? '4' : '',
      SendDate: isSigned ? dateDaysAgo(signed - 2) : null,
      SendUserName: isSigned ? '夏雨薇' : '',
      ContractRetake: isSigned,
      ContractRetakeCount: isSigned ? '2' : '',
      RetakeDate: isSigned ? dateDaysAgo(signed - 16) : null,
      RetakeUserName: isSigned ? '白晓峰' : '',
      Remark: turn % 3 ? '' : '<p>付款节点：签订付 <b>10 %</b>，过程按节点支付，验收后付清。</p>',
      AnnexFile: attachmentsJson(['contract', `${service}合同`]),
      AuditStatus: isSigned ? 3 : pickCyclic([0, 2, 1, 4], turn)
    }
  }
  const hospital = ownContract('临溪第三人民医院扩建工程', '全过程工程咨询')
  const supplements = [ownContract('滨江科创中心一期', '全过程造价控制'), ownContract('临溪高铁站西广场综合体', '监理服务'), hospital].map(
    (parent, turn) => row(supplement(parent), turn, parent)
  )
  // A supplement to a supplement, for a third level. Its parent is computed anew, but has the same
  // ID as the row stored above, so the link holds.
  const below = row(supplement(supplement(hospital)), 0, supplement(hospital))
  // The turns are assigned before the reversal, so the order of storing doesn't change the values
  // of a row.
  store(
    'OrzBusinessContract',
    organisation,
    [...ownContracts.map((contract, turn) => row(contract, turn)), ...supplements, below].toReversed()
  )
}
