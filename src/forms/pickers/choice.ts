import { shallowReactive } from 'vue'

/**
 * The selection in a list, stored by key and separately from the rows, so that it survives searches, further pages and reloads.
 * A single choice keeps the last selection.
 */
export function useChoice<T>(keyOf: (row: T) => string, chosen: readonly T[], single = false) {
  const picked = shallowReactive(new Map(chosen.map(row => [keyOf(row), row])))
  return {
    has: (row: T): boolean => picked.has(keyOf(row)),
    toggle(row: T): void {
      if (single) picked.clear()
      if (!picked.delete(keyOf(row))) picked.set(keyOf(row), row)
    },
    /** In the order of selection. */
    rows: (): T[] => [...picked.values()],
    get count(): number {
      return picked.size
    }
  }
}
