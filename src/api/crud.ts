/**
 * Gives the api functions of a record type a common interface, whatever the keys of their URLs are called, and whether they take them as
 * a second argument.
 */
import type { Where } from '@/utils/where'
import { type Address, type AnyRecord, type CallOptions, keysOf, type Listed, type ListQuery, rowsOf } from './endpoint'

/** The project or organisation that owns the records. */
export interface Scope {
  readonly project: string
  readonly organisation: string
  /** The page's query: records under a stage or a parent have its key there. */
  readonly query: object
}

export interface Crud {
  /** The records belong to the organisation, not to a project. */
  readonly ofOrganisation?: boolean
  /** `add` also creates parts of the record, which `edit` can't change. */
  readonly createsParts?: boolean
  list?(at: Scope, query: ListQuery, options?: CallOptions): Promise<readonly AnyRecord[]>
  /** Resolves to the new record, or to `undefined` on servers that don't return it. */
  add?(at: Scope, record: object): Promise<AnyRecord | undefined>
  /** If the response is empty, the record must be fetched again. */
  edit?(at: Scope, id: string, record: object): Promise<AnyRecord | undefined>
  remove?(at: Scope, id: string): Promise<unknown>
  count?(at: Scope, where: Where): Promise<number>
  /**
   * Fetches a single record, if the list doesn't contain all its fields, or if there is no list. Resolves to nothing if it doesn't exist.
   */
  find?(at: Scope, id: string, options?: CallOptions): Promise<AnyRecord | null | undefined>
}

interface Endpoint<T> extends Address {
  // biome-ignore lint/suspicious/noExplicitAny: each function has other names for its keys
  (...given: any[]): Promise<T>
}

const isOffice = ({ address }: Address) => /^\/api\/orz\//i.test(address)

/**
 * Calls an endpoint. The first key of its URL is the project or organisation, the last one the record's ID. The others are filled in from
 * the record, otherwise from the page's query.
 */
function call<T>(endpoint: Endpoint<T>, at: Scope, sent: object, id?: string, options?: CallOptions): Promise<T> {
  const [path = '', flags = ''] = endpoint.address.split('?')
  const [first = '', ...others] = keysOf(path)
  const record = id !== undefined && others.pop()
  const known: Record<string, unknown> = { ...at.query, ...sent }
  const place: Record<string, unknown> = {
    ...Object.fromEntries([...others, ...keysOf(flags)].map(key => [key, known[key]])),
    [first]: isOffice(endpoint) ? at.organisation : at.project,
    ...(record && { [record]: id })
  }
  // "ProjectHazardSource.ID" is a field of the sent record.
  for (const key of Object.keys(place)) if (key.includes('.')) delete place[key]
  return endpoint.isApart ? endpoint(sent, place, options) : endpoint({ ...sent, ...place }, options)
}

type Full = Crud & Required<Pick<Crud, 'list' | 'add' | 'edit' | 'remove'>>
type Functions = [
  add: Endpoint<AnyRecord | undefined>,
  edit: Endpoint<AnyRecord | undefined>,
  remove: Endpoint<unknown>,
  count?: Endpoint<number>
]

/** Combines the endpoints of a record type. Without `add`, `edit` or `remove`, the pages don't offer that action. */
export function crud(list: Endpoint<Listed>, ...functions: Functions): Full
export function crud(list: Endpoint<Listed>, ...functions: Partial<Functions>): Crud
export function crud(list: Endpoint<Listed>, ...[add, edit, remove, count]: Partial<Functions>): Crud {
  return {
    ofOrganisation: isOffice(list),
    list: async (at, query, options) => rowsOf(await call(list, at, query, undefined, options)),
    ...(add && { add: (at, record) => call(add, at, record) }),
    ...(edit && { edit: (at, id, record) => call(edit, at, record, id) }),
    ...(remove && { remove: (at, id) => call(remove, at, {}, id) }),
    ...(count && { count: (at, where) => call(count, at, { where }) })
  }
}

/** For endpoints that expect the record in a wrapper object, with some of its fields repeated beside it. */
export function wrapped({ add, edit, ...api }: Crud, name: string, ...beside: string[]): Crud {
  const wrap = (record: object) => ({
    [name]: record,
    ...Object.fromEntries(Object.entries(record).filter(([key]) => beside.includes(key)))
  })
  return {
    ...api,
    ...(add && { add: (at, record) => add(at, wrap(record)) }),
    ...(edit && { edit: (at, id, record) => edit(at, id, wrap(record)) })
  }
}
