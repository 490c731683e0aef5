import { shallowReactive } from 'vue'

/**
 * The choice in a list, by key and kept apart from its rows: neither a search nor a further page nor a reload loses any of it.
 * Of a single choice the last one stays.
 */
export function useChoice<T>(keyOf: (row: T) => string, chosen: readonly T[], single = false) {
  const picked = shallowReactive(new Map(chosen.map(row => [keyOf(row), row])))
  return {
    has: (row: T): boolean => picked.has(keyOf(row)),
    toggle(row: T): void {
      if (single) picked.clear()
      if (!picked.delete(keyOf(row))) picked.set(keyOf(row), row)
    },
    /** In the order of choosing. */
    rows: (): T[] => [...picked.values()],
    get count(): number {
      return picked.size
    }
  }
}
