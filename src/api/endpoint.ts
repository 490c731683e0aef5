/**
 * Defines the functions of `src/api`, one line each: the URL, how the argument is sent, and the type of the response.
 *
 *   export const getExitWitnessList = get('/api/Pro/{ProjectInfo_ID}/ProjectExitWitness', listOf<ExitWitness>())
 *   getExitWitnessList({ ProjectInfo_ID, where: where`AuditStatus=3`, take: 12 })
 *
 * The keys in braces are filled in from the argument; a missing one doesn't compile. `get` sends the whole argument in the query, `post`
 * and `put` send it as the body, `del` sends nothing. Functions defined with `.apart` take the body and the keys of the URL as two
 * arguments. Those defined with `.bare` only send the URL.
 *
 * The expected response follows from the verb and the type. The promise rejects if the server returns less:
 *
 *   get(url)                       a record, or nothing if there is none
 *   get(url, rows)                 a list; an empty response is an empty list
 *   post(url)                      the new record with its `ID`
 *   post(url, maybeRecord)         the new record, or nothing
 *   post(url, rows)                a list, for POST requests that only read
 *   post.bare, put, del            may be empty. Then emitChange({ kind: 'stale', id }) makes open pages fetch the record again
 *
 * Other actions on a record, which may return nothing: post('/api/Pro/{id}/Task/{ID}/Finish', done)
 *
 * A retry after a lost response must not create or move anything twice. The request layer ensures this with an idempotency key for
 * `post` (unless it returns a list), `putOnce` and `getOnce`. `put`, `del` and `postAnytime` are idempotent by nature. `post` belongs in a
 * form, a dialog or `once`; for a button whose request contains nothing that the user has entered, there are `postAction` and `putAction`.
 *
 * A write to an existing record names the state that the user has seen: see common/actOn.ts. Where it doesn't matter what others have
 * changed meanwhile, as for a comment, a reminder or a mark, `.anyState` says so: put.anyState(url), post.anyState.bare(url)
 */
import { type Expected, type RequestOptions, request } from '@/utils/request'
import type { Where } from '@/utils/where'

type Text = string | number | boolean
type Keys<A extends string> = A extends `${string}{${infer Key}}${infer Rest}` ? Key | Keys<Rest> : never
type Nested<K extends string> = K extends `${infer Head}.${infer Tail}`
  ? { [P in Head]: Nested<Tail> & Record<string, unknown> }
  : { [P in K]: Text | undefined }
type Joined<U> = (U extends unknown ? (u: U) => void : never) extends (all: infer I) => void ? I : never
/** The keys in a URL, as an object. */
export type Place<A extends string> = [Keys<A>] extends [never] ? unknown : Joined<Nested<Keys<A>>>

/** The query parameters of every list. */
export interface ListQuery {
  where?: Where
  /** "CreatedTime desc", or several joined by commas. */
  order?: string
  take?: number
  skip?: number
}
export type Flags = { [flag: string]: Text | Where | null | undefined }
/** A record or a list. `any`, because records that are declared as an interface have no index signature. */
// biome-ignore lint/suspicious/noExplicitAny: only within this type
type Body = { [field: string]: any }

/** A record without a known type. */
export interface AnyRecord {
  ID: string
  [field: string]: unknown
}
/** The formats of a list response. Fields beside the rows, such as `count`, refer to all matching records. */
export type Listed<R = AnyRecord> =
  readonly R[] | { data: readonly R[]; count?: number } | { List: readonly R[] } | { Works: readonly R[]; Count: number }
export const rowsOf = <R>(answer: Listed<R>): readonly R[] =>
  ('data' in answer ? answer.data : 'List' in answer ? answer.List : 'Works' in answer ? answer.Works : answer) ?? []
/** Returns the number of all matching rows, if the server sends it. */
export const totalOf = (answer: Listed<unknown>): number | undefined =>
  'Works' in answer ? answer.Count : 'count' in answer ? answer.count : undefined
export interface NamedRecord extends AnyRecord {
  Name: string
}
/** A count with its name, for charts. */
export interface Figure {
  Key: string
  Count: number
}
export interface Setting {
  Key: string
  /** Often JSON text, such as a list of options. */
  Value: string
  Source?: string
}

declare const answer: unique symbol
interface Answers<T> {
  [answer]?: T
  expected?: Expected
  /** The fields that hold lists. */
  lists?: readonly string[]
  /** There is at most one record. */
  isOptional?: true
}
/** The type of the response, and what is expected if that doesn't follow from the verb. */
export const as = <T>(expected?: Expected): Answers<T> => ({ expected })
/** A list. An empty response is an empty list. `lists` names the fields of its rows that hold lists, which a server may send as `null`. */
export const listOf = <T>(...lists: (keyof T & string)[]): Answers<T[]> => ({ expected: 'list', lists })
/** An object with lists. A list that the server leaves out or sends as `null` is an empty one. */
export const withLists = <T extends object>(...lists: (keyof T & string)[]): Answers<T> => ({ lists })
/** At most one record, which the server may send in a list. An empty response, or an empty list, is `null`. */
export const optional = <T = AnyRecord>(): Answers<T | null> => ({ expected: 'nothing', isOptional: true })

/** For actions on a record, whose response may be empty. */
export const done = as<unknown>('nothing')
/** For new records that some servers don't return. */
export const maybeRecord = as<AnyRecord | undefined>('optionalRecord')

export const rows = listOf<AnyRecord>()
export const named = listOf<NamedRecord>()
export const paged = withLists<{ data: NamedRecord[]; count: number }>('data')
export const listed = withLists<{ List: AnyRecord[] }>('List')
export const count = as<number>()
/** Records without an ID. */
export const figures = listOf<Record<string, unknown>>()
export const settings = listOf<Setting>()
/** The amounts that a project's customers owe in all, have paid, and still owe. */
export const statistics = as<{ EstimatedAmount: number; ReceivedAmount: number; UncollectedAmount: number }>()

/** Options of a single request. */
export type CallOptions = Pick<RequestOptions, 'quiet' | 'signal' | 'timeout'>

/** Fills in the keys of a URL. Values are encoded here, so that none can change the path or add a parameter. */
function fill(address: string, values: unknown): string {
  return encodeURI(address).replaceAll(/%7B(.+?)%7D/g, (_, path: string) => {
    const value = path.split('.').reduce<unknown>((at, key) => (at as Record<string, unknown> | undefined)?.[key], values)
    return encodeURIComponent(String(value ?? ''))
  })
}

/** Some servers send a bare list where others wrap it in an object: it becomes the first list. */
function addMissingLists<T>(response: T, lists: readonly string[]): T {
  const [first = ''] = lists
  const fields = (Array.isArray(response) ? { [first]: response } : response) as Record<string, unknown> | null
  return { ...fields, ...Object.fromEntries(lists.map(name => [name, fields?.[name] ?? []])) } as T
}

type Method = NonNullable<RequestOptions['method']>
/** Where the argument of a function is sent. */
type Way = 'query' | 'body' | 'nothing'
interface Verb extends Pick<RequestOptions, 'once' | 'isEntered' | 'anyState'> {
  method: Method
  way: Way
  expected: Expected
}
async function call<T>(
  verb: Verb,
  address: string,
  answers?: Answers<T>,
  sent?: unknown,
  place?: unknown,
  options?: CallOptions
): Promise<T> {
  const { method, way, once, isEntered, anyState } = verb
  const asks = method === 'GET' || method === 'POST'
  const expected = answers?.expected ?? (answers && asks ? 'answer' : verb.expected)
  const content = way !== 'nothing' && { [way]: sent }
  const response = await request<T>({ url: fill(address, place), method, expected, once, isEntered, anyState, ...content, ...options })
  if (answers?.isOptional) return ([response].flat()[0] || null) as T
  const lists = answers?.lists
  if (!lists?.length) return response
  return expected === 'list' ? ((response as object[]).map(row => addMissingLists(row, lists)) as T) : addMissingLists(response, lists)
}

type Argument<A extends string, S> = Place<A> & S

/** The URL of an api function, for generic code such as `crud`. */
export interface Address {
  readonly address: string
  /** The keys of the URL are a second argument. */
  readonly isApart?: true
}

/** Returns the keys of a URL in order. */
export const keysOf = (address: string): string[] => [...address.matchAll(/\{([^}]+)\}/g)].map(([, key = '']) => key)

/** `N` is the return type for an empty response, such as `undefined`. */
const whole =
  <S, N>(verb: Verb) =>
  <const A extends string, T = AnyRecord>(address: A, answers?: Answers<T>) =>
    Object.assign((given?: Argument<A, S>, options?: CallOptions) => call<T | N>(verb, address, answers, given, given, options), {
      address
    }) as unknown as (unknown extends Place<A>
      ? (given?: S, options?: CallOptions) => Promise<T | N>
      : (given: Argument<A, S>, options?: CallOptions) => Promise<T | N>) &
      Address

const apart =
  <S, N>(verb: Verb) =>
  <const A extends string, T = AnyRecord>(address: A, answers?: Answers<T>) =>
    Object.assign((sent: S, place: Place<A>, options?: CallOptions) => call<T | N>(verb, address, answers, sent, place, options), {
      address,
      isApart: true as const
    })

/** Defines a verb. Its functions send `S`, and return `N` for an empty response. `RequestOptions` explains `once` and `isEntered`. */
export const verb = <S, N = never>(method: Method, way: Way, retries: Pick<Verb, 'once' | 'isEntered'> = {}) => {
  const define = (anyState?: boolean) => {
    const sending: Verb = { method, way, expected: method === 'POST' ? 'record' : 'nothing', ...retries, anyState }
    const bare: Verb = { method, way: 'nothing', expected: 'nothing', once: retries.once, anyState }
    return Object.assign(whole<S, N>(sending), { apart: apart<S, N>(sending), bare: whole<unknown, N>(bare) })
  }
  return Object.assign(define(), { anyState: define(true) })
}

export const get = verb<ListQuery & Flags>('GET', 'query')
/** For a GET request that changes data. */
export const getOnce = verb<unknown>('GET', 'query', { once: true })
export const post = verb<Body>('POST', 'body')
/** For a POST request whose body contains nothing that the user has entered, such as IDs only. */
export const postAction = verb<Body>('POST', 'body', { once: true, isEntered: false })
/** For a POST request that is idempotent, since it only reads or sets a value. */
export const postAnytime = verb<Body>('POST', 'body', { once: false })
export const put = verb<Body, undefined>('PUT', 'body')
/** For a PUT request that isn't idempotent, since it adds something, moves a record on or reorders it. A retry is carried out once. */
export const putOnce = verb<Body, undefined>('PUT', 'body', { once: true })
/** The same for a body that contains nothing that the user has entered. */
export const putAction = verb<Body, undefined>('PUT', 'body', { once: true, isEntered: false })
export const del = verb<unknown, undefined>('DELETE', 'nothing')
/** For DELETE requests with the record in the body. */
export const delWithBody = verb<Body, undefined>('DELETE', 'body')
