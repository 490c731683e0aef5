/** Planned and actual cost by version. */
import type { NamedID } from '@/entities/user'
import { type AnyRecord, as, get } from './endpoint'

export const getInvestmentControl = get.bare(
  '/api/{ProjectInfo_ID}/Report/InvestmentControl2?level=99',
  as<{ dataList: AnyRecord[]; versionList: NamedID[] }>()
)
