/** The rows of a plan's list: numbered, and expanded as the user left them. The plan is loaded as a whole, and rendered in pages. */
import { shallowReactive, shallowRef, watch } from 'vue'
import { type TreeRow, treeTableList } from '@/common/trees'
import { inSteps } from '@/components/list/inSteps'
import { useLoad } from '@/components/load'
import type { PlanItem } from '@/entities/plan'

export interface Line extends TreeRow {
  readonly item: PlanItem
  readonly isParent: boolean
}

/** Returns the items from top to bottom, with those in `expanded` open. An item whose parent is missing is left out. */
function outlineOf(items: readonly PlanItem[], expanded: ReadonlySet<string>): Line[] {
  const parents = new Set(items.map(({ Parent }) => Parent))
  const lines = items.map(item =>
    shallowReactive({ key: item.ID, parent: item.Parent || null, item: shallowReactive(item), isParent: parents.has(item.ID) })
  )
  const outline = treeTableList(lines, 'key', 'parent')
  for (const line of outline) if (line.isParent && expanded.has(line.ID)) toggle(outline, line)
  return outline
}

/** Expands a line to the next level, whatever was expanded below that, or collapses it. */
function toggle(lines: readonly Line[], line: Line): void {
  const opened = !line.state.opened
  line.state = { ...line.state, opened }
  for (const below of lines.slice(lines.indexOf(line) + 1)) {
    if (below.state.level <= line.state.level) break
    below.state.visiable = opened && below.ParentID === line.ID
  }
}

export function useOutline(fetchItems: () => Promise<readonly PlanItem[]>) {
  const {
    value: lines,
    failed,
    load
  } = useLoad(async (): Promise<Line[]> => {
    const items = await fetchItems()
    return outlineOf(items, new Set(lines.value?.flatMap(({ ID, state }) => (state.opened && state.visiable ? [ID] : []))))
  })
  const visible = shallowRef<readonly Line[]>([])
  const show = () => {
    visible.value = lines.value?.filter(({ state }) => state.visiable) ?? []
  }
  watch(lines, show)

  const list = inSteps<Line>(
    {
      get rows() {
        return visible.value
      },
      get state() {
        if (lines.value) return 'end'
        return failed.value ? 'failed' : 'loading'
      },
      async reload() {
        await load()
        return !failed.value
      }
    },
    20
  )

  return {
    list,
    get items() {
      return lines.value?.map(({ item }) => item) ?? []
    },
    toggle(line: Line) {
      toggle(lines.value ?? [], line)
      show()
    }
  }
}
