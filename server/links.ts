/** Related records. They are found from the fields that hold their IDs: "Parent_ID" leads to what is answered as "Parent". */
import { homeOf, type RequestContext, type Source, type Stored } from './area'
import type { Fields, Read } from './fields'
import { person, projects, users } from './people'
import { type AnyRow, type Row, type Table, table, tablesWith } from './rows'

const suffix = '_ID'
/** Every record names them; who asks there knows them. */
const owners = ['ProjectInfo', 'Organization']

const namesIn = (row: Fields): string[] =>
  Object.keys(row)
    .filter(field => field.endsWith(suffix))
    .map(field => field.slice(0, -suffix.length))

/** Where the records that a field leads to were found last: nearly always where the next one is. */
const learned = new Map<string, Table>()

function* candidates(field: string, id: string): Generator<Table> {
  const usual = learned.get(field)
  if (usual) yield usual
  for (const entity of tablesWith(id)) yield table(entity)
}

/** Of people what others may see, of records what the app may read by itself. */
function readable(row: Row | undefined, from: Table, call: RequestContext): Fields | undefined {
  if (!row || from.entity === users.entity) return row && { ID: row.ID, ...person(row.ID) }
  const home = homeOf(from)
  return home && (home.rules.visible?.(row as AnyRow, call) ?? true) ? (row as AnyRow) : undefined
}

/** One that lies in the same project or organisation, in the project's organisation, or is everyone's. */
function related({ rows, rules }: Stored, call: RequestContext, name: string, id: unknown): Fields | null {
  if (typeof id !== 'string' || !id) return null
  const above = rules.under?.scopeOf(call.scope) ?? call.scope
  const places = [call.scope, above, projects.scopeOf(above) ?? '', '']
  const find = (from: Source): Row | undefined => places.map(place => from.find(id, place)).find(Boolean)

  const declared = rules.relations?.[name]
  if (declared) return ([declared].flat().map(find).find(Boolean) as AnyRow | undefined) ?? null

  const field = `${rows.entity}.${name}`
  for (const from of candidates(field, id)) {
    const found = readable(find(from), from, call)
    if (!found) continue
    learned.set(field, from)
    return found
  }
  return null
}

/** All that a record is related to. What it holds itself under such a name counts. */
export function relatedTo(area: Stored, call: RequestContext, row: AnyRow): Fields {
  const declared = Object.keys(area.rules.relations ?? {})
  const named = namesIn(row).filter(name => (row[name] ?? null) === null && !(owners.includes(name) && row[name + suffix] === call.scope))
  return Object.fromEntries([...new Set([...declared, ...named])].map(name => [name, related(area, call, name, row[name + suffix])]))
}

/** Reads a related record for filters and orders. */
export function relation(area: Stored, call: RequestContext, name: string): Read<AnyRow> | undefined {
  const key = area.rows.fieldNamed(name + suffix)
  return key ? row => row[key.slice(0, -suffix.length)] ?? related(area, call, key.slice(0, -suffix.length), row[key]) : undefined
}

/**
 * Replaces related records by their IDs before they are stored. Of a whole record that comes back, either the related record or its
 * ID may be the old one; and where none was found to show, none was taken away.
 */
export function withLinks(area: Stored, call: RequestContext, sent: Fields, old: Fields): Fields {
  const find = (name: string, id: unknown) => related(area, call, name, id)
  const isDeclared = (name: string) => Object.hasOwn(area.rules.relations ?? {}, name)
  const isLink = (name: string, value: unknown): boolean =>
    value instanceof Object
      ? isDeclared(name) || Boolean(find(name, (value as Row).ID))
      : value === null && (isDeclared(name) || (name + suffix in old && !old[name]))

  const stored: Record<string, unknown> = { ...sent }
  for (const [name, value] of Object.entries(sent)) {
    if (!isLink(name, value)) continue
    delete stored[name]
    const key = name + suffix
    const id = (value as Row | null)?.ID ?? null
    const isNewID = sent[key] !== undefined && sent[key] !== old[key]
    if (!isNewID && (id || !old[key] || find(name, old[key]))) stored[key] = id
  }
  return stored
}
