/**
 * Lists that pages share by name. A list page owns its rows and publishes them whenever it is shown; the details and
 * forms that it opens find their record there. A shared list is declared beside the page that publishes it:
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

/** Publishes the rows of a list page, again whenever the page is shown: another page may have published to the same list. */
export function publishRows<T extends Row>(sharedList: SharedList<T>, rows: () => readonly T[]): void {
  const publish = () => {
    sharedList.rows = rows()
  }
  onShow(publish)
  watch(rows, publish)
}

/** Clears all shared lists on logout, so that the next user never sees the previous user's records. */
export function clearSharedLists(): void {
  for (const sharedList of filled) sharedList.rows = []
}
