/**
 * One line makes an api function: its address, how its argument travels, and what the server answers.
 *
 *   export const getExitWitnessList = get('/api/Pro/{ProjectInfo_ID}/ProjectExitWitness', as<ExitWitness[]>())
 *   getExitWitnessList({ ProjectInfo_ID, where: where`AuditStatus=3`, take: 12 })
 *
 * The keys in braces are taken from the argument, so that a missing one doesn't compile. The argument travels whole:
 * with `get` in the query, with `post` and `put` as the body; with `del` nothing does. Functions made by `….apart` take
 * what is sent and the keys of the address as two arguments; those made by `….bare` send nothing but the address.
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
export type Flags = { [flag: string]: Text | Where | null | undefined }
/** A record or a list. Only `any` lets in what is declared as an interface. */
// biome-ignore lint/suspicious/noExplicitAny: it stays in this type
type Body = { [field: string]: any }

/** Any record of the server, where nothing more is known of it. */
export interface AnyRecord {
  ID: string
  [field: string]: unknown
}
export interface NamedRecord extends AnyRecord {
  Name: string
}
/** What charts draw: how much there is of what. */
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
}
/** Names the type of the answer. */
export const as = <T>(): Answers<T> => ({})

export const rows = as<AnyRecord[]>()
export const named = as<NamedRecord[]>()
export const paged = as<{ data: NamedRecord[]; count: number }>()
export const listed = as<{ List: AnyRecord[] }>()
export const count = as<number>()
/** Records that have no ID. */
export const figures = as<Record<string, unknown>[]>()
export const settings = as<Setting[]>()
/** What a project's customers owe, have paid and still owe. */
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

function call<T>(method: Method, way: Way, address: string, sent: unknown, place: unknown, options?: CallOptions): Promise<T> {
  return request<T>({ url: fill(address, place), method, ...(way !== 'nothing' && { [way]: sent }), ...options })
}

type Argument<A extends string, S> = Place<A> & S

/** The keys of an address, in their order. */
const keysOf = (address: string): string[] => [...address.matchAll(/\{([^}]+)\}/g)].map(([, key = '']) => key)

const whole =
  <S>(method: Method, way: Way) =>
  <const A extends string, T = AnyRecord>(address: A, _answer?: Answers<T>) =>
    Object.assign((given?: Argument<A, S>, options?: CallOptions) => call<T>(method, way, address, given, given, options), {
      keys: keysOf(address)
    }) as unknown as (unknown extends Place<A>
      ? (given?: S, options?: CallOptions) => Promise<T>
      : (given: Argument<A, S>, options?: CallOptions) => Promise<T>) & { readonly keys: readonly string[] }

const apart =
  <S>(method: Method, way: Way) =>
  <const A extends string, T = AnyRecord>(address: A, _answer?: Answers<T>) =>
  (sent: S, place: Place<A>, options?: CallOptions) =>
    call<T>(method, way, address, sent, place, options)

/** A verb whose functions send `S`. */
export const verb = <S>(method: Method, way: Way) =>
  Object.assign(whole<S>(method, way), { apart: apart<S>(method, way), bare: whole<unknown>(method, 'nothing') })

export const get = verb<ListQuery & Flags>('GET', 'query')
export const post = verb<Body>('POST', 'body')
export const put = verb<Body>('PUT', 'body')
export const del = verb<unknown>('DELETE', 'nothing')
/** For the deletions whose record the server reads from the body. */
export const delWithBody = verb<Body>('DELETE', 'body')
