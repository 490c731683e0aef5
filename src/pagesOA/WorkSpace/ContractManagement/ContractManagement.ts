/*
 * Shows a cost project's contract with its received, invoiced and spent totals. `load` merges
 * three sources into one record: the contract relation, the organisation's contract list and its
 * members. `contractBlocks` then receives the field names of that record, where the `listed.`
 * prefix reaches into the list entry.
 */
import { GetCostProjectContractRelation, GetOrzBusinessContract2 } from '@/api/CostPro'
import { getOrzMember } from '@/api/commons'
import { approvedCostContracts } from '@/entities/businessContract'
import type { PageContext } from '@/shapes/pageContext'
import { defineSheet } from '@/shapes/sheet/sheet'
import { isGuid } from '@/utils/where'
import { orNone } from '../../parts/blocks'
import { contractBlocks } from '../../parts/contract'

/** The contract with its totals. `listed` is its record in the organisation's list. */
async function load({ project: ProjectInfo_ID, organisation: Organization_ID }: PageContext) {
  // The member list only serves to turn an ID into a name, so it goes through `orNone`, while a
  // failure of the contract request fails the load.
  const [contract, members] = await Promise.all([
    GetCostProjectContractRelation({ Organization_ID, ProjectInfo_ID }),
    orNone(getOrzMember({ id: Organization_ID }))
  ])
  // Stops before the list is requested, since there is no ID to look up in it.
  if (!contract) return
  const all = await orNone(GetOrzBusinessContract2({ Organization_ID, where: approvedCostContracts }))
  // `Operator` may hold a plain name, in which case no member matches and the name itself is used
  // below.
  const member = members.find(({ UserID }) => UserID === contract.Operator)
  // The list covers approved contracts only, so `listed` can be undefined and the `listed.` fields
  // are then blank. If several entries share the ID, the last one wins.
  return {
    ...contract,
    listed: all.findLast(({ ID }) => ID === contract.ID),
    // A name, or the ID of a member who may have left the organisation.
    operator: member?.UserName ?? (isGuid(contract.Operator) ? undefined : contract.Operator)
  }
}

export default defineSheet({
  title: '合同管理',
  load,
  blocks: contractBlocks({
    unpaid: 'TotalUnReceivedAmount',
    invoiced: 'InvoiceAmount',
    open: 'UnInvoiceAmount',
    unreceived: 'InvoiceUnReceivedAmount',
    spent: 'OverPerAmount',
    profit: 'Profit',
    customer: 'listed.CustomerUnitName',
    operator: 'operator',
    names: 'listed.',
    files: 'listed.AnnexFile',
    more: [['收费标准', 'ChargeNodes']]
  })
})
