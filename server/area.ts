/**
 * An area describes the endpoints and rules of one record type. What all areas share is in reading.ts (lists, filters,
 * pages, counts) and saving.ts.
 *
 *   const stations = table<SideStation>('ProjectSideStation')
 *   export default area(stations, {
 *     actions: { 'GET GetLabels': ({ scope }) => … }
 *   })
 */
import type { Codec } from '@/entities/codecs'
import type { AnyTable } from './children'
import type { Fields } from './fields'
import type { Attempt } from './idempotency'
import type { User } from './people'
import { type AnyRow, type Row, type Table, table } from './rows'
import type { Step } from './workflow/model'

export type { Fields }

/** A request as the rules and actions of an area receive it. */
export interface RequestContext {
  user: User
  /** The ID of the project or organisation in the URL. */
  scope: string
  /** Returns a query parameter. The name is case-insensitive. */
  query(name: string): string | undefined
  /** The fields of the sent record. A wrapper such as {ProjectPlan: …} is removed. */
  body: Fields
  /** The request body, without the idempotency key. */
  sent: unknown
  /** The revision of the record as the user saw it. Missing if the request names none. */
  baseRevision?: string
  /**
   * Returns the record that a request changes, if it names the record in its body instead of its URL. Throws if it doesn't exist, was
   * changed since the user saw it, or has a pending approval: `dispatch.ts` does the same for each record in a URL. Rows of a list name
   * their own revision.
   */
  target<T extends Row>(rows: Table<T>, id: unknown, baseRevision?: unknown): T
  /** The same for a record to which a request only refers. Its approval may be pending. */
  reference<T extends Row>(rows: Table<T>, id: unknown, baseRevision?: unknown): T
  /** Returns a record as clients get it: with its related records and computed fields. */
  shown(row: Row): AnyRow
  /** Returns the records that match the filter, sorted and paginated as requested. */
  list(): AnyRow[]
  attempt: Attempt
  /** Stores what was sent as a new record, or lays it over an old one, by the rules of the area. */
  create(): AnyRow
  change(record: Row): AnyRow
}

/** The format of a list response: an array, the only record, or an object with the list and its total. */
export type Shape = 'array' | 'record' | 'List' | 'data'

type Places<A extends string> = A extends `${string}{${infer Place}}${infer Rest}` ? Place | Places<Rest> : never

/** {ID} in the path of an action is the ID of a record, which is passed as `record`. Other placeholders are passed as text. */
type Action<T, A extends string> = (
  call: RequestContext & { [P in Exclude<Places<A>, 'ID'>]: string } & ('ID' extends Places<A> ? { record: T } : unknown)
) => unknown
export type Actions<T, A extends string> = { [Address in A]: Action<T, Address> }

function mark<F extends object>(marked: WeakSet<object>, action: F): F {
  marked.add(action)
  return action
}

const harmless = new WeakSet<object>()
/**
 * Allows an action on a record while its approval is pending, because it changes nothing that the approvers decide about. All other actions,
 * edits and deletions are rejected then.
 */
export const duringApproval = <F extends object>(action: F): F => mark(harmless, action)
export const isHarmless = (action: object): boolean => harmless.has(action)

const overall = new WeakSet<object>()
/** Marks a decision that includes the record's children: it is rejected if one of them was added or changed since the user saw them. */
export const withChildren = <F extends object>(action: F): F => mark(overall, action)
export const includesChildren = (action: object): boolean => overall.has(action)

const unguarded = new WeakSet<object>()
/** Allows an action on records that the area's `guard` protects from changes, such as a comment on a post of somebody else. */
export const withoutGuard = <F extends object>(action: F): F => mark(unguarded, action)
export const isUnguarded = (action: object): boolean => unguarded.has(action)

/** A table of related records. */
export type Source = Pick<Table<Row>, 'find'>

export interface Rules<T extends Row> {
  /** The codecs of the record's fields. Values that they can't read are rejected. */
  fields?: Record<string, Pick<Codec<unknown>, 'name' | 'read'>>
  /** Amounts of money can be negative, such as those of a change. By default, they are rejected. */
  isSigned?: boolean
  /** The entity's name in URLs, if it differs from the table's: "InvestPro/ProjectInfo" for one family only. */
  address?: string
  shape?: Shape
  /** The default sort order of lists. Without it the oldest record comes first. */
  order?: string
  /** There are no standard endpoints for creating, changing and deleting. */
  readOnly?: boolean
  /** The owner of records whose URL contains neither a project nor an organisation. Without it they can't be created. */
  ownedBy?: 'user' | 'everyone'
  /** The table of parent records, if their ID replaces the project's in URLs: replies are listed by issue. */
  under?: Pick<Table<Row>, 'scopeOf'>
  /**
   * Lets every logged-in user read single records at /api/Public: those with the value of this field that the request names. For "ID", the
   * value is in the path; otherwise in the filter, as in Parent_ID=GUID("…").
   */
  publicBy?: string
  /**
   * Fields for related records: "Parent" is stored as "Parent_ID". Most are detected automatically. Declare a field if it may be
   * missing in every record, or if only certain tables may contain its record; they are searched in this order.
   */
  relations?: Record<string, Source | Source[]>
  /** Fields that are computed when a record is read or filtered. They are never stored. */
  computed?: Record<string, (row: T, call: RequestContext) => unknown>
  /** Rows of another table that are edited as part of the record. They count for its revision. */
  parts?: (row: T, scope: string) => readonly Row[]
  /**
   * Records that are deleted with this one, each with the field that contains its ID: [signIns, 'ProjectOnlineMeeting_ID']. Whoever deletes
   * the record must have seen them, but new ones don't get in the way of an edit.
   */
  children?: readonly [rows: AnyTable, field: string][]
  /** Fields that are copied from other records. Nobody edits them here, so they don't count for the revision. */
  copied?: readonly (keyof T)[]
  /** Fields to which other users add, such as comments. They count like `children`. */
  additions?: readonly (keyof T)[]
  /** Whether the user may see the record. Otherwise the server responds as if it didn't exist. */
  visible?: (row: T, call: RequestContext) => boolean
  /** Fields that the user may set here, although the server sets them in other areas: who has reported something, and when. */
  entered?: string[]
  /** For record types with approvals. While one is pending, only actions marked with `duringApproval` are possible. */
  approval?: {
    /** The table names that approvals use: "ProjectSideStations". */
    as: string[]
    /** Throws if no approval can be started for the record. */
    beforeStart?: (record: T) => void
    /**
     * Returns what approvers read of a record, as clients get it: usually `readSummary` with the definition beside the entity. The summary
     * that the request contains only tells from which page it comes, if two pages show the record differently.
     */
    summary: (record: AnyRow, request: { TableName: string; JsonData: Fields }) => Fields
    /** Returns the summary with what may change while the approval is pending, such as the amounts that its steps enter. */
    refresh?: (record: T, summary: Fields) => Fields
    /** Returns changes that clear what these steps have entered in the record, because they decide again. */
    reopen?: (record: T, steps: readonly Step[]) => Partial<T>
    /** Whether a personal request can still be revoked after its approval. By default, it can. */
    mayRevoke?: (record: T) => boolean
    /** Throws if the record lacks what this step demands before its approver agrees. */
    beforeAgree?: (record: T, step: Step) => void
    /** Runs when the record was approved. */
    afterAgree?: (record: T) => void
  }
  /** Runs before a record is stored. Throws to reject it, or returns fields that replace those of the record. */
  beforeSave?: (record: T, call: RequestContext, old?: T) => Partial<T> | undefined
  /** Throws to reject a change or a deletion of a stored record, also by an action of the area. `withoutGuard` marks the exceptions. */
  guard?: (record: T, call: RequestContext, isDeletion: boolean) => void
}

export interface Area {
  address: string
  /** Missing for a service, which has only actions. */
  rows?: Table
  rules: Rules<AnyRow>
  actions: Actions<AnyRow, string>
}

/** An area with records. */
export type Stored = Area & { rows: Table }

/** Areas by record type. */
const homes = new Map<string, Stored>()
/** Replaces the areas that `homeOf` and `approvedAs` find. If several URLs serve the same records, the one with the entity's name counts. */
export function registerAreas(areas: readonly Area[]): void {
  homes.clear()
  for (const area of areas) {
    const entity = area.rows?.entity
    if (entity && (area.address === entity || !homes.has(entity))) homes.set(entity, area as Stored)
  }
}
export const homeOf = ({ entity }: Pick<Table, 'entity'>): Stored | undefined => homes.get(entity)
/** Whether the area's endpoints return this record to the user. */
export const isVisible = ({ rules }: Stored, row: AnyRow, call: RequestContext): boolean => rules.visible?.(row, call) ?? true
export const approvedAs = (name: string): Stored[] => [...homes.values()].filter(({ rules }) => rules.approval?.as.includes(name))

/** Computed fields and actions that several areas share, such as `archiving`. */
interface Feature {
  computed: Record<string, (row: Row, call: RequestContext) => unknown>
  actions: Record<string, (call: never) => unknown>
}

/** Defines an area with the standard endpoints, plus its own rules and actions. They are added to those of the feature that it `uses`. */
export const area = <T extends Row, const A extends string = never>(
  rows: Table<T>,
  { actions, uses, ...rules }: Rules<T> & { actions?: Actions<T, A>; uses?: Feature } = {}
): Area =>
  ({
    address: rules.address ?? rows.entity,
    rows,
    rules: { ...rules, computed: { ...uses?.computed, ...rules.computed } },
    actions: { ...uses?.actions, ...actions }
  }) as unknown as Area

/** Defines endpoints without records, such as "GET UserMenuKeys" below "CurrentUser". */
export const service = <const A extends string>(address: string, actions: Actions<never, A>): Area =>
  ({ address, rules: {}, actions }) as unknown as Area

/** Defines several areas that have no rules of their own, or the same ones. Names are separated by whitespace. */
export const plainAreas = (names: string, rules: Rules<AnyRow> = {}): Area[] =>
  names
    .trim()
    .split(/\s+/)
    .map(name => area(table(name), name.includes('/') ? { address: name, ...rules } : rules))
