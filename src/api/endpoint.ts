/**
 * One line makes an api function: its address, how its argument travels, and what the server answers.
 *
 *   export const getExitWitnessList = get('/api/Pro/{ProjectInfo_ID}/ProjectExitWitness', as<ExitWitness[]>())
 *   getExitWitnessList({ ProjectInfo_ID, where: where`AuditStatus=3`, take: 12 })
 *
 * The keys in braces are taken from the argument, so that a missing one doesn't compile. The argument travels whole:
 * with `get` and `del` in the query, with `post` and `put` as the body. Functions made by `….apart` take what is sent
 * and the keys of the address as two arguments.
 */
import { type RequestOptions, request } from '@/utils/request'
import type { Where } from '@/utils/where'

type Text = string | number | boolean
type Keys<A extends string> = A extends `${string}{${infer Key}}${infer Rest}` ? Key | Keys<Rest> : never
type Nested<K extends string> = K extends `${infer Head}.${infer Tail}`
  ? { [P in Head]: Nested<Tail> & Record<string, unknown> }
  : { [P in K]: Text | undefined }
type Joined<U> = (U extends unknown ? (u: U) => void : never) extends (all: infer I) => void ? I : never
/** The keys that an address needs. */
export type Place<A extends string> = [Keys<A>] extends [never] ? unknown : Joined<Nested<Keys<A>>>

/** What a list can be asked. */
export interface ListQuery {
  where?: Where
  /** "CreatedTime desc", or several joined by commas. */
  order?: string
  take?: number
  skip?: number
}
type Flags = { [flag: string]: Text | Where | null | undefined }

/** Any record of the server, where nothing more is known of it. */
export interface AnyRecord {
  ID: string
  [field: string]: unknown
}

declare const answer: unique symbol
interface Answers<T> {
  [answer]?: T
}
/** Names the type of the answer. */
export const as = <T>(): Answers<T> => ({})

/** How a single call differs from the others of its function. */
export type CallOptions = Pick<RequestOptions, 'quiet' | 'signal'>

function fill(address: string, values: unknown): string {
  return address.replaceAll(/\{([^}]+)\}/g, (_, path: string) => {
    const value = path.split('.').reduce<unknown>((at, key) => (at as Record<string, unknown> | undefined)?.[key], values)
    return encodeURIComponent(String(value ?? ''))
  })
}

type Sent = Record<string, unknown>
type Method = NonNullable<RequestOptions['method']>

function call<T>(method: Method, address: string, sent: unknown, place: unknown, options?: CallOptions): Promise<T> {
  const inQuery = method === 'GET' || method === 'DELETE'
  return request<T>({ url: fill(address, place), method, ...(inQuery ? { query: sent as Sent } : { body: sent }), ...options })
}

type Argument<A extends string, S> = Place<A> & S

/** A verb whose functions send `S`. */
function verb<S>(method: Method) {
  const together = <const A extends string, T = AnyRecord>(address: A, _answer?: Answers<T>) =>
    ((given?: Argument<A, S>, options?: CallOptions) => call<T>(method, address, given, given, options)) as unknown extends Place<A>
      ? (given?: S, options?: CallOptions) => Promise<T>
      : (given: Argument<A, S>, options?: CallOptions) => Promise<T>
  const apart =
    <const A extends string, T = AnyRecord>(address: A, _answer?: Answers<T>) =>
    (sent: S, place: Place<A>, options?: CallOptions) =>
      call<T>(method, address, sent, place, options)
  return Object.assign(together, { apart })
}

export const get = verb<ListQuery & Flags>('GET')
export const del = verb<Flags>('DELETE')
export const post = verb<object>('POST')
export const put = verb<object>('PUT')
