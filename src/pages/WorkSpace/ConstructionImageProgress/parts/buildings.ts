/** The buildings of a project and their parts, with what stood of them in each month. */
import { computed, reactive } from 'vue'
import { getProjectBuilding } from '@/api/ConstructionImageProgress'
import { type TreeNode, treeClassList } from '@/common/trees'
import { useLoad } from '@/components/load'
import { number, rows, text } from '@/entities/codecs'
import { entity, type RecordOf } from '@/entities/entity'
import { parseRecord } from '@/entities/json'
import { all } from '@/utils/where'

export const building = entity('ProjectBuilding', {
  Name: text,
  ProjectBuildingProgress: rows({ Year: number, Month: number, Value: text, DataType: number })
})
type Building = RecordOf<typeof building.fields> & { Parent: { ID?: string } | null }

/** Other kinds of progress are kept in the same place. */
export const progressIn = ({ ProjectBuildingProgress: told }: Building, year: number, month: number): string =>
  told.find(({ Year, Month, DataType }) => !DataType && Year === year && Month === month)?.Value ?? ''

export function useBuildings(ProjectInfo_ID: string, order: string) {
  const loaded = useLoad(async () => {
    const answer = await getProjectBuilding({ ProjectInfo_ID, order, where: all() })
    return answer.map((row): Building => ({ ...building.read(row), Parent: parseRecord(row.Parent) ?? null }))
  })

  const opened = reactive(new Set<string>())
  const turn = (id: string) => void (opened.delete(id) || opened.add(id))
  /** What is in sight, from top to bottom: a part only where all above it is open. */
  const shown = (nodes: TreeNode<Building>[], level = 0): { row: TreeNode<Building>; level: number; open?: boolean }[] =>
    nodes.flatMap(row => {
      if (!row.children.length) return [{ row, level }]
      const open = opened.has(row.ID)
      return [{ row, level, open }, ...(open ? shown(row.children, level + 1) : [])]
    })
  return { ...loaded, turn, rows: computed(() => shown(treeClassList(loaded.value.value ?? [], 'ID', 'Parent', 2))) }
}
