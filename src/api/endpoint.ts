/**
 * One line makes an api function: its address, how its argument travels, and what the server answers.
 *
 *   export const getExitWitnessList = get('/api/Pro/{ProjectInfo_ID}/ProjectExitWitness', listOf<ExitWitness>())
 *   getExitWitnessList({ ProjectInfo_ID, where: where`AuditStatus=3`, take: 12 })
 *
 * The keys in braces are taken from the argument, so that a missing one doesn't compile. The argument travels whole:
 * with `get` in the query, with `post` and `put` as the body; with `del` nothing does. Functions made by `….apart` take
 * what is sent and the keys of the address as two arguments; those made by `….bare` send nothing but the address.
 *
 * What the server must answer follows from the verb and the named type, and a call that gets less fails:
 *
 *   get                            a record, or nothing where there is none
 *   get(address, rows)             a list, or nothing where it is empty
 *   post                           the new record with its `ID`
 *   post(address, untold)          the new record, or nothing
 *   post(address, rows)            a list, where it asks rather than adds
 *   post.bare, put, del            maybe nothing. Then emitChange({ kind: 'stale', id }) reads the record again
 *
 * Whatever else acts on a record, and may answer nothing, says so: post('/api/Pro/{id}/Task/{ID}/Finish', done)
 *
 * A retry after a lost response must not create or move anything twice. The request layer sees to that for `post` (unless it
 * returns a list), `putOnce` and `getOnce`. `put`, `del` and `postAnytime` are idempotent by nature.
 */
import { type Expected, type RequestOptions, request } from '@/utils/request'
import type { Where } from '@/utils/where'

type Text = string | number | boolean
type Keys<A extends string> = A extends `${string}{${infer Key}}${infer Rest}` ? Key | Keys<Rest> : never
type Nested<K extends string> = K extends `${infer Head}.${infer Tail}`
  ? { [P in Head]: Nested<Tail> & Record<string, unknown> }
  : { [P in K]: Text | undefined }
type Joined<U> = (U extends unknown ? (u: U) => void : never) extends (all: infer I) => void ? I : never
/** The keys that an address needs. */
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
/** A record or a list. Only `any` lets in what is declared as an interface. */
// biome-ignore lint/suspicious/noExplicitAny: it stays in this type
type Body = { [field: string]: any }

/** Any record of the server, where nothing more is known of it. */
export interface AnyRecord {
  ID: string
  [field: string]: unknown
}
/** The shapes in which the server answers a list. What stands beside the rows tells of all of them. */
export type Listed<R = AnyRecord> = readonly R[] | { data: readonly R[]; count?: number } | { List: readonly R[] }
export const rowsOf = <R>(answer: Listed<R>): readonly R[] =>
  ('data' in answer ? answer.data : 'List' in answer ? answer.List : answer) ?? []
export interface NamedRecord extends AnyRecord {
  Name: string
}
/** A count with its name, as charts draw it. */
export interface Figure {
  Key: string
  Count: number
}
export interface Setting {
  Key: string
  /** Often JSON text, like what there is to choose from. */
  Value: string
  Source?: string
}

declare const answer: unique symbol
interface Answers<T> {
  [answer]?: T
  expected?: Expected
}
/** Names the type of the answer, and what is expected where the verb doesn't tell it. */
export const as = <T>(expected?: Expected): Answers<T> => ({ expected })
/** A list; where the server answers nothing, it is empty. */
export const listOf = <T>(): Answers<T[]> => as<T[]>('list')
/** For what acts on a record. */
export const done = as<unknown>('nothing')
/** For new records that the server needn't answer. */
export const maybeRecord = as<AnyRecord | undefined>('nothing')

export const rows = listOf<AnyRecord>()
export const named = listOf<NamedRecord>()
export const paged = as<{ data: NamedRecord[]; count: number }>()
export const listed = as<{ List: AnyRecord[] }>()
export const count = as<number>()
/** Records that have no ID. */
export const figures = listOf<Record<string, unknown>>()
export const settings = listOf<Setting>()
/** Amounts that a project's customers owe, have paid, and still owe. */
export const statistics = as<{ EstimatedAmount: number; ReceivedAmount: number; UncollectedAmount: number }>()

/** How a single call differs from the others of its function. */
export type CallOptions = Pick<RequestOptions, 'quiet' | 'signal'>

/** Values are encoded where they enter the address, so that none can change its path or add a pair. */
function fill(address: string, values: unknown): string {
  return encodeURI(address).replaceAll(/%7B(.+?)%7D/g, (_, path: string) => {
    const value = path.split('.').reduce<unknown>((at, key) => (at as Record<string, unknown> | undefined)?.[key], values)
    return encodeURIComponent(String(value ?? ''))
  })
}

type Method = NonNullable<RequestOptions['method']>
/** How the argument of a function travels. */
type Way = 'query' | 'body' | 'nothing'
interface Verb {
  method: Method
  way: Way
  expected: Expected
  once?: boolean
}
function call<T>(verb: Verb, address: string, answers?: Answers<T>, sent?: unknown, place?: unknown, options?: CallOptions): Promise<T> {
  const { method, way, once } = verb
  const asks = method === 'GET' || method === 'POST'
  const expected = answers?.expected ?? (answers && asks ? 'answer' : verb.expected)
  return request<T>({ url: fill(address, place), method, expected, once, ...(way !== 'nothing' && { [way]: sent }), ...options })
}

type Argument<A extends string, S> = Place<A> & S

/** The address of an api function, for code that calls any of them, such as `crud`. */
export interface Address {
  readonly address: string
  /** The keys of the address are a second argument. */
  readonly isApart?: true
}

/** The keys of an address, in their order. */
export const keysOf = (address: string): string[] => [...address.matchAll(/\{([^}]+)\}/g)].map(([, key = '']) => key)

/** `N` is what may come in place of an answer. */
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

/** A verb whose functions send `S`. `N` is `undefined` where the server may answer nothing. */
export const verb = <S, N = never>(method: Method, way: Way, once?: boolean) => {
  const sending: Verb = { method, way, expected: method === 'POST' ? 'record' : 'nothing', once }
  const bare: Verb = { method, way: 'nothing', expected: 'nothing', once }
  return Object.assign(whole<S, N>(sending), { apart: apart<S, N>(sending), bare: whole<unknown, N>(bare) })
}

export const get = verb<ListQuery & Flags>('GET', 'query')
/** For a GET request that changes something, as some servers want it. */
export const getOnce = verb<unknown>('GET', 'query', true)
export const post = verb<Body>('POST', 'body')
/** For a POST request that is idempotent, since it only reads or sets a value. */
export const postAnytime = verb<Body>('POST', 'body', false)
export const put = verb<Body, undefined>('PUT', 'body')
/** For a PUT request that isn't idempotent, since it adds something, moves a record on or reorders it. A retry is carried out once. */
export const putOnce = verb<Body, undefined>('PUT', 'body', true)
export const del = verb<unknown, undefined>('DELETE', 'nothing')
/** For the deletions whose record the server reads from the body. */
export const delWithBody = verb<Body, undefined>('DELETE', 'body')
