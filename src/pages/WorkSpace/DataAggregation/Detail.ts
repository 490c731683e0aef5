/*
 * Builds a page that sets the agreed, paid and unpaid money of one contract side by side. `load`
 * fetches the contract first, then asks for the payments of its changes and agreements in
 * parallel, and packs four sums into a `Whole`. `sums` turns each of them into a block with two
 * shares and an unpaid cell. An undefined `paid` means unknown rather than zero, and it passes
 * from `load` to the cells as it is.
 */
import { getAllProjectContract, getDyConstructChange, getProjectContractAgreement } from '@/api/ContractNew'
import { money } from '@/entities/codecs'
import { type Contract, contract } from '@/entities/contract'
import { roundToCents, sumOf } from '@/entities/numbers'
import type { Block } from '@/shapes/blocks/blocks'
import { type PageContext, recordID } from '@/shapes/pageContext'
import { defineSheet } from '@/shapes/sheet/sheet'
import { guid, where } from '@/utils/where'

/** An agreed amount and the paid part of it, if the server returns that. */
interface Sum {
  all: number
  paid?: number
}
interface Whole {
  contract: Contract
  own: Sum
  changes: Sum
  agreements: Sum
  total: Sum
}

async function load({ project: ProjectInfo_ID, query }: PageContext): Promise<Whole | undefined> {
  const ID = recordID(query)
  const [answer] = await getAllProjectContract({ where: where`ID=${guid(ID)}` }, { ProjectInfo_ID })
  if (!answer) return
  const found = contract.read(answer)
  const added = { ProjectInfo_ID, isRelation: 1, where: where`ProjectContract_ID=${guid(ID)}` }
  // A failed request ends as undefined instead of a rejection, so the page can still show the
  // contract and the agreed amounts.
  const paidOf = (request: Promise<readonly object[]>) =>
    request.then(rows => sumOf(rows.map(row => contract.read(row).PaidAmount))).catch(() => undefined)
  const [changed, agreed] = await Promise.all([
    paidOf(getDyConstructChange(added, { quiet: true })),
    paidOf(getProjectContractAgreement(added, { quiet: true }))
  ])
  const own = { all: found.ContractSignedMoney ?? 0, paid: found.PaidAmount ?? 0 }
  const changes = { all: found.ChangeAmount ?? 0, paid: changed }
  const agreements = { all: found.AgreeAmount ?? 0, paid: agreed }
  // One unknown part makes the whole unknown. With 100 paid on the contract, 20 on changes and a
  // failed request for the agreements, the result is undefined, as 120 could be too low.
  const paid = changed === undefined || agreed === undefined ? undefined : sumOf([own.paid, changed, agreed])
  // The server's total wins, even if it is 0, because `??` replaces only null and undefined.
  return { contract: found, own, changes, agreements, total: { all: found.TotalAmount ?? own.all + changes.all + agreements.all, paid } }
}

/**
 * The parameters `all` and `paid` are labels, but inside the unpaid cell the same names stand for
 * amounts. The rounding removes floating-point residue: 0.3 - 0.1 gives 0.19999999999999998
 * without it.
 */
const sums = (part: 'own' | 'changes' | 'agreements' | 'total', all: string, paid: string, unpaid: string): Block<Whole> => ({
  shares: [
    [all, record => record[part].all, money()],
    [paid, record => record[part].paid, money()]
  ],
  cells: [[unpaid, ({ [part]: { all, paid } }) => (paid === undefined ? undefined : roundToCents(all - paid)), money()]]
})

export default defineSheet<Whole>({
  title: '详情',
  load,
  blocks: [
    {
      subject: 'contract.Name',
      rows: [
        ['合同编号', 'contract.NO'],
        ['甲方', 'contract.PartyAName'],
        ['乙方', 'contract.PartyBName']
      ]
    },
    sums('own', '合同金额(元)', '合同已支付(元)', '合同未支付(元)'),
    sums('changes', '变更金额(元)', '变更已支付(元)', '变更未支付(元)'),
    sums('agreements', '补充协议金额(元)', '补充协议已支付(元)', '补充协议未支付(元)'),
    sums('total', '合同总金额(元)', '总金额已支付(元)', '总金额未支付(元)')
  ]
})
