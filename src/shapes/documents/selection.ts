/** Selection of list rows for batch actions. The back key clears the selection before it leaves the page. */
import { computed, shallowReactive } from 'vue'
import { toggleEntry } from '@/common/lists'
import { showMessage } from '@/runtime/dialogs'
import { onBackPress } from '@/runtime/page'

export interface Selection<T> {
  readonly chosen: readonly T[]
  has(row: T): boolean
  toggle(row: T): void
  /** Selects all loaded rows. */
  all(): void
  clear(): void
  /** Returns the selected row. Unless exactly one is selected, shows a message and returns `undefined`. */
  one(): T | undefined
}

export function useSelection<T extends { ID: string }>(rows: () => readonly T[]): Selection<T> {
  const ticked = shallowReactive(new Set<string>())
  const chosen = computed(() => rows().filter(({ ID }) => ticked.has(ID)))
  onBackPress(() => {
    const some = chosen.value.length > 0
    ticked.clear()
    return some
  })
  return {
    get chosen() {
      return chosen.value
    },
    has: ({ ID }) => ticked.has(ID),
    toggle: ({ ID }) => toggleEntry(ticked, ID),
    all: () => {
      for (const { ID } of rows()) ticked.add(ID)
    },
    clear: () => ticked.clear(),
    one() {
      if (chosen.value.length === 1) return chosen.value[0]
      showMessage({ text: '只能选择一条数据' })
    }
  }
}
