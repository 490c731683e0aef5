/** The safety budget of a project: main items, each with its items. */
import { parseList } from '@/entities/json'
import { roundToCents } from '@/entities/numbers'
import { safetyFund } from '@/entities/safetyFund'
import { area, type RequestContext } from '../../area'
import { throwHttpError } from '../../httpError'
import { parentOf } from '../../manualOrder'
import { type Row, table } from '../../rows'
import { lastEdit } from '../../saving'
import { checkCents } from '../../values'

interface Fund extends Row {
  Parent_ID?: string | null
  PlanCount?: number
  PlanPrice?: number
  PlanSumPrice?: number | null
  ActualCount?: number
  ActualPrice?: number
  ActualSumPrice?: number | null
  Remark?: string
}

const funds = table<Fund>(safetyFund.name)

/**
 * A missing count or price gives null and not 0, so an unknown sum differs from a free item.
 * Rounding turns 3 × 19.9 into 59.7 despite binary fractions.
 */
const product = (count?: number, price?: number) => (count === undefined || price === undefined ? null : roundToCents(count * price))

/** An item must belong to a main item of its project. Its sums are calculated from counts and prices. */
function checkFund(fund: Fund, { scope }: RequestContext) {
  // A main item gets no calculated sums.
  if (!fund.Parent_ID) return undefined
  const main = parentOf(funds, fund, scope)
  // Keeps the budget at two levels from both sides: the parent must not have a parent itself, and
  // a fund that already has items can't become an item.
  if (main?.Parent_ID || funds.all(scope).some(({ Parent_ID }) => Parent_ID === fund.ID)) throwHttpError('明细只能位于总项目下')
  return { PlanSumPrice: product(fund.PlanCount, fund.PlanPrice), ActualSumPrice: product(fund.ActualCount, fund.ActualPrice) }
}

/** Stores the actual counts and prices. */
const spend = (call: RequestContext) =>
  parseList<Record<string, unknown>>(call.body.SafetyFunds).map(sent => {
    const { ID, ActualCount, ActualPrice, Remark } = safetyFund.fromForm(sent)
    // BaseRevision lets the lookup refuse an item that somebody else has saved since.
    const fund = call.target(funds, ID, sent.BaseRevision)
    // The smaller value being negative means that at least one is; zero is allowed for both.
    if (ActualCount === undefined || ActualPrice === undefined || Math.min(ActualCount, ActualPrice) < 0)
      throwHttpError('实际数量或实际单价填写有误')
    checkCents(ActualPrice)
    const ActualSumPrice = product(ActualCount, ActualPrice)
    // The update doesn't pass through checkFund, so the sum and the edit details are set here. A
    // remark that wasn't sent keeps its stored text.
    return call.shown(funds.update(fund.ID, { ActualCount, ActualPrice, ActualSumPrice, Remark: Remark ?? fund.Remark, ...lastEdit(call) }))
  })

export default area(funds, {
  fields: safetyFund.fields,
  beforeSave: checkFund,
  children: [[funds, 'Parent_ID']],
  actions: { 'POST AddDetails': spend }
})
