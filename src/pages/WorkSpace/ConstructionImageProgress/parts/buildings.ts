/** The buildings of a project and their parts, with their progress in each month. */
import { getProjectBuilding } from '@/api/ConstructionImageProgress'
import { treeClassList } from '@/common/trees'
import { useFolding } from '@/components/list/folding'
import { useLoad } from '@/components/load'
import { number, rows, text } from '@/entities/codecs'
import { defineEntity, type RecordOf } from '@/entities/entity'
import { parseRecord } from '@/entities/json'
import { defineSharedList, publishRows } from '@/store/sharedLists'
import { combineFilters } from '@/utils/where'

export const building = defineEntity('ProjectBuilding', {
  Name: text,
  ProjectBuildingProgress: rows({ Year: number, Month: number, Value: text, DataType: number, CreatedTime: text })
})
export type Building = RecordOf<typeof building.fields> & { Parent: { ID?: string } | null }

/**
 * Returns the progress of a building in a month. The same endpoint also stores other types of progress. A server without idempotency keys
 * may have several entries for a month: the latest one is what the user has entered in a retry.
 */
export const progressIn = ({ ProjectBuildingProgress: months }: Building, year: number, month: number): string =>
  months
    .filter(({ Year, Month, DataType }) => !DataType && Year === year && Month === month)
    .toSorted((a, b) => a.CreatedTime.localeCompare(b.CreatedTime))
    .at(-1)?.Value ?? ''

/** The buildings that the page shows. */
export const shownBuildings = defineSharedList('areas', 'SET_ProjectBuilding', 'ProjectBuilding')

export async function fetchBuildings(ProjectInfo_ID: string, order?: string): Promise<Building[]> {
  const answer = await getProjectBuilding({ ProjectInfo_ID, order, where: combineFilters() })
  return answer.map(row => ({ ...building.read(row), Parent: parseRecord(row.Parent) ?? null }))
}

export function useBuildings(ProjectInfo_ID: string, order: string) {
  const loaded = useLoad(() => fetchBuildings(ProjectInfo_ID, order))
  publishRows(shownBuildings, () => loaded.value.value ?? [])

  return { ...loaded, ...useFolding(() => treeClassList(loaded.value.value ?? [], 'ID', 'Parent', 2)) }
}
