/**
 * Lists that pages share by name. A list page owns its rows and publishes them in its slot whenever it is shown; the
 * details and forms that it opens find their record there. A slot is declared beside whoever fills it:
 *
 *   defineSharedList('projectManagement', 'SET_BIDPLANLIST', 'BidPlanList')
 */
import { defineStore } from 'pinia'
import { shallowRef, watch } from 'vue'
import { onShow } from '@/runtime/page'

interface Row {
  ID: string
}
export interface SharedList<T extends Row = Row> {
  rows: readonly T[]
}

const filled = new Set<SharedList>()

/** A list in a module of the store, with the mutation that replaces it. Areas that name the same one share it. */
export function defineSharedList<T extends Row = Row>(module: string, mutation: `SET_${string}`, name: string): SharedList<T> {
  function store(): Record<string, unknown> {
    const lists = defineStore(module, () => ({}))() as unknown as Record<string, unknown>
    if (!(mutation in lists)) {
      const rows = shallowRef<readonly Row[]>([])
      lists[name] = rows
      lists[mutation] = (given: readonly Row[]) => {
        rows.value = given
      }
    }
    return lists
  }
  const published: SharedList<T> = {
    get rows() {
      return store()[name] as readonly T[]
    },
    set rows(rows) {
      filled.add(published as SharedList)
      ;(store()[mutation] as (rows: readonly Row[]) => void)(rows)
    }
  }
  return published
}

/** Keeps the rows of a list in its slot. They return there whenever the list is shown again: another one may have filled it. */
export function publishRows<T extends Row>(slot: SharedList<T>, rows: () => readonly T[]): void {
  const publish = () => {
    slot.rows = rows()
  }
  onShow(publish)
  watch(rows, publish)
}

/** Whoever logs in next finds nothing of the last user's. */
export function emptySlots(): void {
  for (const slot of filled) slot.rows = []
}
