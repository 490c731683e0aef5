/** A plan as its list draws it: numbered, and open as far as the user has opened it. It comes whole, and is drawn as the user scrolls. */
import { computed, shallowReactive, shallowRef, watch } from 'vue'
import { type TreeRow, treeTableList } from '@/common/trees'
import { useLoad } from '@/components/load'
import type { PlanItem } from '@/entities/plan'

export interface Line extends TreeRow {
  readonly item: PlanItem
  readonly isParent: boolean
}

/** Top items, each with what lies under it. An item whose parent is missing isn't shown. */
function outlineOf(items: readonly PlanItem[]): Line[] {
  const parents = new Set(items.map(({ Parent }) => Parent))
  const lines = items.map(item =>
    shallowReactive({ key: item.ID, parent: item.Parent || null, item: shallowReactive(item), isParent: parents.has(item.ID) })
  )
  return treeTableList(lines, 'key', 'parent')
}

/** Opens a line to the next level, whatever was open below that, or closes all under it. */
function turn(lines: readonly Line[], line: Line): void {
  const opened = !line.state.opened
  line.state = { ...line.state, opened }
  for (const below of lines.slice(lines.indexOf(line) + 1)) {
    if (below.state.level <= line.state.level) break
    below.state.visiable = opened && below.ParentID === line.ID
  }
}

const size = 20

export function useOutline(ask: () => Promise<readonly PlanItem[]>) {
  const { value: lines, failed, load } = useLoad(async () => outlineOf(await ask()))
  const visible = shallowRef<readonly Line[]>([])
  const drawn = shallowRef(1)
  const show = () => {
    visible.value = lines.value?.filter(({ state }) => state.visiable) ?? []
  }
  watch(lines, () => {
    drawn.value = 1
    show()
  })

  /** A page that is as it was isn't drawn anew. */
  let last: (readonly Line[])[] = []
  const pages = computed(() => {
    const now = Array.from({ length: Math.min(drawn.value, Math.ceil(visible.value.length / size)) }, (_, i) => {
      const page = visible.value.slice(i * size, (i + 1) * size)
      const old = last[i]
      return old?.length === page.length && page.every((line, n) => line === old[n]) ? old : page
    })
    last = now
    return now
  })
  const state = computed(() => {
    if (!lines.value) return failed.value ? 'failed' : 'loading'
    return drawn.value * size < visible.value.length ? 'more' : 'end'
  })

  return {
    get pages() {
      return pages.value
    },
    get rows() {
      return visible.value
    },
    get state() {
      return state.value
    },
    get items() {
      return lines.value?.map(({ item }) => item) ?? []
    },
    async reload() {
      await load()
      return !failed.value
    },
    async more() {
      drawn.value++
    },
    toggle(line: Line) {
      turn(lines.value ?? [], line)
      show()
    }
  }
}
