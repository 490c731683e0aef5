/**
 * An area of the server: what is special about one kind of record. All the rest (lists, filters, paging, counts,
 * saving, rights) is the same for every area, and stands in generic.ts.
 *
 *   const stations = table<SideStation>('ProjectSideStation')
 *   export default area(stations, {
 *     actions: { 'GET GetLabels': ({ scope }) => … }
 *   })
 */
import type { Codec } from '@/entities/codecs'
import type { Attempt } from './idempotency'
import type { User } from './people'
import { type AnyRow, type Row, type Table, table } from './rows'
import type { Step } from './workflow/model'

export type Fields = Record<string, unknown>

/** A request, as the rules of its area get it. */
export interface RequestContext {
  user: User
  /** The project or organisation in the address. */
  scope: string
  /** A pair after "?", by its name in any case. */
  query(name: string): string | undefined
  /** The body; a record wrapped in its entity's name comes unwrapped. */
  body: Fields
  /** The body as it came. */
  sent: unknown
  /** A record of the area as it is answered. */
  shown(row: Row): AnyRow
  /** The records that the request asks for, by its filter, order and page. */
  list(): AnyRow[]
  attempt: Attempt
  /** Stores what was sent as a new record, or lays it over an old one, by the rules of the area. */
  create(): AnyRow
  change(record: Row): AnyRow
}

/** How a list answers: as it is, as its only record, or as a field of an object. */
export type Shape = 'array' | 'record' | 'List' | 'data'

type Places<A extends string> = A extends `${string}{${infer Place}}${infer Rest}` ? Place | Places<Rest> : never

/** {ID} in an action's address is a record, handed over as `record`; any other name in braces takes a text. */
type Action<T, A extends string> = (
  call: RequestContext & { [P in Exclude<Places<A>, 'ID'>]: string } & ('ID' extends Places<A> ? { record: T } : unknown)
) => unknown
export type Actions<T, A extends string> = { [Address in A]: Action<T, Address> }

/** Where related records are found. */
export type Source = Pick<Table<Row>, 'find'>

export interface Rules<T extends Row> {
  /** How the app reads the record's fields: values that it couldn't read are refused. */
  fields?: Record<string, Pick<Codec<unknown>, 'read'>>
  /** The entity's name in addresses, where it isn't the table's; "InvestPro/ProjectInfo" where families share one. */
  address?: string
  shape?: Shape
  /** How lists stand that ask for no order: as they were added by default. */
  order?: string
  /** The API only reads them. */
  readOnly?: boolean
  /** The owner of records whose address names neither project nor organisation. Without it none can be added. */
  ownedBy?: 'user' | 'everyone'
  /** The records whose ID stands where addresses name a project: the answers to an issue are listed under the issue. */
  under?: Pick<Table<Row>, 'scopeOf'>
  /** Anyone who is logged in may read them at /api/Public. */
  isPublic?: boolean
  /**
   * Fields that hold a related record: "Parent" is stored as "Parent_ID". They are found by themselves; only those are told
   * that may be missing in every record, or that lie in a certain table. Of several tables the first counts that has it.
   */
  relations?: Record<string, Source | Source[]>
  /** Fields worked out when a record is read or filtered. */
  computed?: Record<string, (row: T, call: RequestContext) => unknown>
  /** Rows of another table that are edited as part of the record. They count for its revision. */
  parts?: (row: T, call: RequestContext) => readonly Row[]
  /** Whether the caller may see the record. Others don't exist for him. */
  visible?: (row: T, call: RequestContext) => boolean
  /** Fields that the user enters here, though the server sets them elsewhere: who has reported something, and when. */
  entered?: string[]
  /** For records that go into approvals. Nobody deletes them while people decide on them. */
  approval?: {
    /** The names under which they go there: "ProjectSideStations". */
    as: string[]
    /** Whether they stay unchanged meanwhile, as all that is about money does. */
    fixed?: boolean
    /** Throws if the record lacks what this step demands before its approver agrees. */
    beforeAgree?: (record: T, step: Step) => void
  }
  /** Checks a record before it is stored, by refusing it, and answers what to lay over it. */
  beforeSave?: (record: T, call: RequestContext, old?: T) => Partial<T> | undefined
  /** Refuses a change, or (`isLast`) a deletion. */
  guard?: (record: T, call: RequestContext, isLast: boolean) => void
}

export interface Area {
  address: string
  /** Without rows there is nothing but the actions. */
  rows?: Table
  rules: Rules<AnyRow>
  actions: Actions<AnyRow, string>
}

/** An area that keeps records. */
export type Stored = Area & { rows: Table }

/** By the records that they keep; what is only read at a second address has its home at the first. */
const homes = new Map<string, Stored>()
export const homeOf = ({ entity }: Table): Stored | undefined => homes.get(entity)
export const approvedAs = (name: string): Stored[] => [...homes.values()].filter(({ rules }) => rules.approval?.as.includes(name))

/** Records that are listed, read and saved like all others, and what is special about them. */
export const area = <T extends Row, const A extends string = never>(
  rows: Table<T>,
  { actions, ...rules }: Rules<T> & { actions?: Actions<T, A> } = {}
): Area => {
  const stored = { address: rules.address ?? rows.entity, rows, rules, actions: actions ?? {} } as unknown as Stored
  if (!homes.has(rows.entity)) homes.set(rows.entity, stored)
  return stored
}

/** Addresses that answer in their own ways: "GET UserMenuKeys" below "CurrentUser". */
export const service = <const A extends string>(address: string, actions: Actions<never, A>): Area =>
  ({ address, rules: {}, actions }) as unknown as Area

/** Areas without rules of their own, by the names of their records; "InvestPro/ProjectInfo" where families share one. */
export const plainAreas = (names: string, rules: Rules<AnyRow> = {}): Area[] =>
  names
    .trim()
    .split(/\s+/)
    .map(name => area(table(name), name.includes('/') ? { address: name, ...rules } : rules))
