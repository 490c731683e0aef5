/** Planned and actual cost by version. */
import type { NamedID } from '@/entities/user'
import { as, get } from './endpoint'

/** An item of the investment, with its total in each version of the target cost. */
export interface CostItem {
  ID: string
  ParentID?: string | null
  工程费用或名称?: string
  [version: string]: unknown
}
export const getInvestmentControl = get.bare(
  '/api/{ProjectInfo_ID}/Report/InvestmentControl2?level=99',
  as<{ dataList: CostItem[]; versionList: NamedID[] }>()
)
