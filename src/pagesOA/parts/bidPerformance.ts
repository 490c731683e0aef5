/** The fees of each person for a tender, item by item. */
import { GetBidProjectPerformance, GetProjectBidPerformanceVersion } from '@/api/BidPro'
import type { AnyRecord } from '@/api/endpoint'
import { parseList } from '@/entities/json'
import { sumOf } from '@/entities/numbers'
import type { PageContext } from '@/shapes/pageContext'

export async function loadPerformances({ project: ProjectInfo_ID }: PageContext): Promise<AnyRecord[]> {
  // The version comes first because the next request needs its ID.
  const OrzBidPerformanceVersion_ID = await GetProjectBidPerformanceVersion({ ProjectInfo_ID })
  // Without a version the second request isn't sent, and the list is empty.
  return OrzBidPerformanceVersion_ID ? GetBidProjectPerformance({ ProjectInfo_ID, OrzBidPerformanceVersion_ID }) : []
}

/**
 * Works on a single person's record: items with a TotalAmount of 100 and 250 give 350.
 */
export const total = ({ OrzBidPerformanceItems }: AnyRecord): number =>
  sumOf(parseList<{ TotalAmount?: unknown }>(OrzBidPerformanceItems).map(({ TotalAmount }) => TotalAmount))
