/** The safety budget of a project: main items, each with its items. */
import { parseList } from '@/entities/json'
import { roundToCents } from '@/entities/numbers'
import { safetyFund } from '@/entities/safetyFund'
import { area, type RequestContext } from '../../area'
import { throwHttpError } from '../../httpError'
import { parentOf } from '../../manualOrder'
import { type Row, table } from '../../rows'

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

const product = (count?: number, price?: number) => (count === undefined || price === undefined ? null : roundToCents(count * price))

/** An item must belong to a main item of its project. Its sums are calculated from counts and prices. */
function checkFund(fund: Fund, { scope }: RequestContext) {
  if (!fund.Parent_ID) return undefined
  const main = parentOf(funds, fund, scope)
  if (main?.Parent_ID || funds.all(scope).some(({ Parent_ID }) => Parent_ID === fund.ID)) throwHttpError('明细只能位于总项目下')
  return { PlanSumPrice: product(fund.PlanCount, fund.PlanPrice), ActualSumPrice: product(fund.ActualCount, fund.ActualPrice) }
}

/** Stores the actual counts and prices. */
const spend = ({ body, target, shown }: RequestContext) =>
  parseList<Record<string, unknown>>(body.SafetyFunds).map(sent => {
    const { ID, ActualCount, ActualPrice, Remark } = safetyFund.fromForm(sent)
    const fund = target(funds, ID, sent.BaseRevision)
    if (ActualCount === undefined || ActualPrice === undefined || Math.min(ActualCount, ActualPrice) < 0)
      throwHttpError('实际数量或实际单价填写有误')
    return shown(
      funds.update(fund.ID, { ActualCount, ActualPrice, ActualSumPrice: product(ActualCount, ActualPrice), Remark: Remark ?? fund.Remark })
    )
  })

export default area(funds, {
  fields: safetyFund.fields,
  beforeSave: checkFund,
  actions: {
    'POST AddDetails': spend,
    /** The items of a main item are deleted with it. */
    'DELETE {ID}': ({ record, scope }) => {
      for (const { ID, Parent_ID } of funds.all(scope)) if (Parent_ID === record.ID) funds.remove(ID)
      funds.remove(record.ID)
      return record
    }
  }
})
