/** The functions of a record's kind, called alike however the keys of their addresses are named. */
import type { Where } from '@/utils/where'
import type { AnyRecord, ListQuery } from './endpoint'

export interface Crud {
  list(scope: string, query: ListQuery): Promise<readonly AnyRecord[]>
  add(scope: string, record: object): Promise<AnyRecord>
  /** Where the answer says nothing, the record is to be read again. */
  edit(scope: string, id: string, record: object): Promise<AnyRecord | undefined>
  remove(scope: string, id: string): Promise<unknown>
  count?(scope: string, where: Where): Promise<number>
  /** Where the list doesn't tell all of a record. */
  one?(scope: string, id: string): Promise<AnyRecord>
}

interface Endpoint<T> {
  // biome-ignore lint/suspicious/noExplicitAny: each function names its keys its own way
  (given: any): Promise<T>
  readonly keys: readonly string[]
}
type Listed = readonly AnyRecord[] | { List: readonly AnyRecord[] } | { data: readonly AnyRecord[] }

const place = ({ keys: [first = '', second = ''] }: { keys: readonly string[] }, scope: string, id?: string) => ({
  [first]: scope,
  // "ProjectHazardSource.ID" is part of what is sent.
  ...(second && !second.includes('.') && { [second]: id })
})
const rowsOf = (answer: Listed) => ('List' in answer ? answer.List : 'data' in answer ? answer.data : answer)

export const crud = (
  list: Endpoint<Listed>,
  add: Endpoint<AnyRecord>,
  edit: Endpoint<AnyRecord | undefined>,
  remove: Endpoint<unknown>,
  count?: Endpoint<number>
): Crud => ({
  list: async (scope, query) => rowsOf(await list({ ...query, ...place(list, scope) })),
  add: (scope, record) => add({ ...record, ...place(add, scope) }),
  edit: (scope, id, record) => edit({ ...record, ...place(edit, scope, id) }),
  remove: (scope, id) => remove(place(remove, scope, id)),
  ...(count && { count: (scope, where) => count({ where, ...place(count, scope) }) })
})

/** For records that travel in a wrapper, with some of their fields beside it once more. */
export function wrapped(api: Crud, name: string, ...beside: string[]): Crud {
  const wrap = (record: object) => ({
    [name]: record,
    ...Object.fromEntries(Object.entries(record).filter(([key]) => beside.includes(key)))
  })
  return {
    ...api,
    add: (scope, record) => api.add(scope, wrap(record)),
    edit: (scope, id, record) => api.edit(scope, id, wrap(record))
  }
}
