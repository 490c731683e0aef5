/**
 * The functions of a record's kind, called alike however the keys of their addresses are named, and whether they take
 * them apart from what is sent or not.
 */
import { emitChange } from '@/common/changes'
import { ApiError } from '@/utils/request'
import type { Where } from '@/utils/where'
import { type Address, type AnyRecord, type CallOptions, keysOf, type Listed, type ListQuery, rowsOf } from './endpoint'

/** The project or organisation whose records are meant. */
export interface Scope {
  readonly project: string
  readonly organisation: string
  /** The page's query: records under a stage or a parent have its key there. */
  readonly query: object
}

export interface Crud {
  /** The records are the organisation's, not a project's. */
  readonly ofOrganisation?: boolean
  list?(at: Scope, query: ListQuery, options?: CallOptions): Promise<readonly AnyRecord[]>
  /** Some servers don't answer the new record. */
  add?(at: Scope, record: object): Promise<AnyRecord | undefined>
  /** Where the answer says nothing, the record is to be read again. */
  edit?(at: Scope, id: string, record: object): Promise<AnyRecord | undefined>
  remove?(at: Scope, id: string): Promise<unknown>
  count?(at: Scope, where: Where): Promise<number>
  /** Where the list doesn't tell all of a record, or there is none. No answer means no record. */
  find?(at: Scope, id: string): Promise<AnyRecord | null | undefined>
}

interface Endpoint<T> extends Address {
  // biome-ignore lint/suspicious/noExplicitAny: each function names its keys its own way
  (...given: any[]): Promise<T>
}

const isOffice = ({ address }: Address) => /^\/api\/orz\//i.test(address)

/** The first key of an address says whose the records are, the last one which record; the others are told by the record or the page. */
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
  // "ProjectHazardSource.ID" is part of what is sent.
  for (const key of Object.keys(place)) if (key.includes('.')) delete place[key]
  return endpoint.isApart ? endpoint(sent, place, options) : endpoint({ ...sent, ...place }, options)
}

/** The record of a rejected request has been deleted, or is no longer in the state that the user saw. */
export const isOutdated = (error: unknown): boolean => error instanceof ApiError && (error.status === 404 || error.status === 409)

/** For the `catch` of a request about a record: if the record is outdated, open pages fetch it again. Rethrows every error. */
export const refetchOutdated =
  (id: string) =>
  (error: unknown): never => {
    if (isOutdated(error)) emitChange({ kind: 'stale', id })
    throw error
  }

type Full = Crud & Required<Pick<Crud, 'list' | 'add' | 'edit' | 'remove'>>
type Functions = [
  add: Endpoint<AnyRecord | undefined>,
  edit: Endpoint<AnyRecord | undefined>,
  remove: Endpoint<unknown>,
  count?: Endpoint<number>
]

/** Without `add`, `edit` or `remove` the records can't be added to, changed or deleted. */
export function crud(list: Endpoint<Listed>, ...functions: Functions): Full
export function crud(list: Endpoint<Listed>, ...functions: Partial<Functions>): Crud
export function crud(list: Endpoint<Listed>, ...[add, edit, remove, count]: Partial<Functions>): Crud {
  return {
    ofOrganisation: isOffice(list),
    list: async (at, query, options) => rowsOf(await call(list, at, query, undefined, options)),
    ...(add && { add: (at, record) => call(add, at, record) }),
    ...(edit && { edit: (at, id, record) => call(edit, at, record, id).catch(refetchOutdated(id)) }),
    ...(remove && { remove: (at, id) => call(remove, at, {}, id).catch(refetchOutdated(id)) }),
    ...(count && { count: (at, where) => call(count, at, { where }) })
  }
}

/** For records that travel in a wrapper, with some of their fields beside it once more. */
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
