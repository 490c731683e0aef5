/** What all areas have in common: lists, counts, single records, saving and deleting. */
import type { Area, Call, Rules, Shape, Source } from './area'
import { now } from './clock'
import type { Fields, Read } from './fields'
import { condition } from './filter'
import { ordering, page } from './order'
import { organisations, personText, projects } from './people'
import { refuse } from './refusal'
import { type AnyRow, newID, type Row, type Table } from './rows'

export type Stored = Area & { rows: Table }

/** Only the server sets these. */
const owned = new Set(['ID', 'CreatedTime', 'CreatedBy', 'CreatedUserInfo', 'UpdatedTime', 'UpdatedUserInfo', 'AuditStatus', 'IsArchive'])

/** A related record, when it lies in the same project or organisation, in the project's organisation, or is everyone's. */
function related(from: Source | Source[], id: unknown, scope: string): Row | null {
  if (typeof id !== 'string') return null
  const places = [scope, projects.scopeOf(scope) ?? '', '']
  for (const table of [from].flat()) {
    for (const place of places) {
      const found = table.find(id, place)
      if (found) return found
    }
  }
  return null
}

/** The fields that a record doesn't hold but its area can tell. */
function told({ rules: { relations = {}, computed = {} } }: Area, call: Call): [string, Read<AnyRow>][] {
  return [
    ...Object.entries(relations).map(([name, table]): [string, Read<AnyRow>] => [
      name,
      row => related(table, row[`${name}_ID`], call.scope)
    ]),
    ...Object.entries(computed).map(([name, read]): [string, Read<AnyRow>] => [name, row => read(row, call)])
  ]
}

/** A record as it is answered. */
export const shown = (area: Area, call: Call, row: Row): AnyRow => ({
  ...row,
  ...Object.fromEntries(told(area, call).map(([name, read]) => [name, read(row as AnyRow)]))
})

function count(text: string | undefined): number | undefined {
  if (!text) return undefined
  const value = Number(text.split(',').at(-1))
  return Number.isInteger(value) && value >= 0 ? value : refuse('分页参数有误')
}

/** Of any rows those that the request asks for, by its filter, order and page. */
export function select<T extends Row>(
  rows: T[],
  { query }: Call,
  fields: [string, Read<T>][] = [],
  usualOrder = ''
): { matching: T[]; shown: T[] } {
  const known = new Map(fields.map(([name, read]) => [name.toLowerCase(), read]))
  const matching = rows.filter(condition(query('where') ?? '', known))
  return { matching, shown: page(matching, ordering(query('order') || usualOrder, known), count(query('skip')) ?? 0, count(query('take'))) }
}

function rowsFor({ rows, rules: { visible } }: Stored, call: Call): AnyRow[] {
  const all = rows.all(call.scope)
  return visible ? all.filter(row => visible(row, call)) : all
}

const shapes: Record<Shape, (rows: AnyRow[], count: number) => unknown> = {
  array: rows => rows,
  record: ([only]) => only ?? null,
  List: (List, Count) => ({ List, Count }),
  data: (data, count) => ({ data, count })
}

const found = (area: Stored, call: Call) => select(rowsFor(area, call), call, told(area, call), area.rules.order)

export const list = (area: Stored, call: Call): AnyRow[] => found(area, call).shown.map(row => shown(area, call, row))

export function answerList(area: Stored, call: Call): unknown {
  const { matching, shown: rows } = found(area, call)
  return shapes[area.rules.shape ?? 'array'](
    rows.map(row => shown(area, call, row)),
    matching.length
  )
}

export const countOf = (area: Stored, call: Call): number => found(area, call).matching.length

/** The record that an address names, if it is the caller's to see. */
export function named(area: Stored, call: Call, id: string): AnyRow {
  const row = area.rows.find(id.toLowerCase(), call.scope)
  return row && (area.rules.visible?.(row, call) ?? true) ? row : refuse('该数据不存在或已被删除', 404)
}

/** Numbers often arrive as typed text; what the app couldn't read again is refused. */
function accepted(name: string, value: unknown, { fields }: Rules<AnyRow>): unknown {
  const codec = fields?.[name]
  if (!codec || value === null || value === '') return value
  const read = codec.read(value)
  if (read === undefined) refuse(`“${name}”填写有误`)
  return typeof read === 'number' ? read : value
}

/** What was sent, under the names that the record uses, without what only the server sets. */
function changes({ rules }: Stored, { body }: Call, old: Fields = {}): Fields {
  // Pages write the menu's token in three ways.
  const spellings = new Map(['NavToken', ...Object.keys({ ...rules.fields, ...old })].map(name => [name.toLowerCase(), name]))
  const sent = Object.fromEntries(Object.entries(body).map(([key, value]) => [spellings.get(key.toLowerCase()) ?? key, value]))
  const own = Object.entries(sent).filter(([name]) => !owned.has(name) && !rules.computed?.[name] && !rules.relations?.[name])
  return { ...Object.fromEntries(own.map(([name, value]) => [name, accepted(name, value, rules)])), ...links(rules, sent, old) }
}

/** The IDs of related records. Of a whole record that comes back, either the related record or its ID may be the old one. */
function links({ relations = {} }: Rules<AnyRow>, sent: Fields, old: Fields): Fields {
  const chosen = Object.keys(relations).flatMap((name): [string, unknown][] => {
    const key = `${name}_ID`
    const isNewID = sent[key] !== undefined && sent[key] !== old[key]
    return isNewID || sent[name] === undefined ? [] : [[key, (sent[name] as Row | null)?.ID || null]]
  })
  return Object.fromEntries(chosen)
}

/** Records name the project or organisation that they belong to. */
function home({ scope }: Call): Fields {
  if (projects.scopeOf(scope)) return { ProjectInfo_ID: scope }
  return organisations.find(scope) ? { Organization_ID: scope } : {}
}

/** What a new record begins with. */
export function born(call: Call) {
  const { user } = call
  const time = now()
  return {
    ...home(call),
    ID: newID(),
    CreatedTime: time,
    UpdatedTime: time,
    CreatedBy: user.ID,
    CreatedUserInfo: personText(user),
    AuditStatus: 0
  }
}

/** A form gives its record a key of its own: when the answer was lost and the form is sent again, the record is there already. */
const sentBefore = ({ rows }: Stored, { user, scope, body: { ClientKey } }: Call): AnyRow | undefined =>
  ClientKey ? rows.all(scope).findLast(row => row.ClientKey === ClientKey && row.CreatedBy === user.ID) : undefined

export function create(area: Stored, call: Call): AnyRow {
  const before = sentBefore(area, call)
  if (before) return change(area, call, before)
  const record: AnyRow = { ...changes(area, call), ...born(call) }
  return shown(area, call, area.rows.insert(call.scope, { ...record, ...area.rules.beforeSave?.(record, call) }))
}

export function change(area: Stored, call: Call, old: AnyRow): AnyRow {
  area.rules.guard?.(old, call)
  const record: AnyRow = { ...old, ...changes(area, call, old), ...home(call), UpdatedTime: now(), UpdatedUserInfo: personText(call.user) }
  return shown(area, call, area.rows.update(old.ID, { ...record, ...area.rules.beforeSave?.(record, call, old) }))
}

/** Of the project's only record; the first change makes it. */
export function changeOnly(area: Stored, call: Call): AnyRow {
  const [only] = area.rows.all(call.scope)
  return only ? change(area, call, only) : create(area, call)
}

export function remove(area: Stored, call: Call, old: AnyRow): AnyRow {
  area.rules.guard?.(old, call)
  area.rows.remove(old.ID)
  return old
}
