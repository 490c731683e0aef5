import type { AnyRecord, ListQuery } from '@/api/endpoint'
import { getLaborFeeSummaryFilter } from '@/api/OrzContractIndex'
import { officeEntry } from '@/components/frame/organisation'
import type { PageContext } from '@/shapes/pageContext'
import { combineFilters } from '@/utils/where'

/** The fees of the cost engineers by project. `isMyAudit` limits the list to those that the user has to approve. */
export async function loadFees({ organisation: OrzID }: PageContext, query: ListQuery, isMyAudit = false): Promise<AnyRecord[]> {
  const question = {
    OrzID,
    WorkNav_ID: (await officeEntry('LaborCostSummary'))?.ID,
    where: combineFilters(),
    ...query,
    ...(isMyAudit && { isMyAudit })
  }
  return (await getLaborFeeSummaryFilter(question)).List
}
