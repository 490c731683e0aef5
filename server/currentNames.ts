/** The current names of people, customers, projects and others. `names.ts` describes the records that contain copies of them. */
import { db } from './database'
import { formerNames, type NameOf, namingTables, withCurrentNames } from './names'
import type { AnyRow, Row } from './rows'
import { onRollback } from './transaction'

interface Named {
  name: string
  scope: string
}
/** By ID */
let names: Map<string, Named> | undefined

function loadNames(): Map<string, Named> {
  // Former names come first, in case a record has been restored.
  const rows = Object.entries({ [formerNames]: 'Name', ...namingTables }).flatMap(([entity, field]) =>
    db.all('select id, scope, json_extract(body, ?) as name from record where entity = ?', [`$.${field}`, entity])
  )
  return new Map(rows.map(({ id, scope, name }) => [String(id), { name: String(name ?? ''), scope: String(scope) }]))
}

export function findNamed(id: string): Named | undefined {
  names ??= loadNames()
  return names.get(id)
}

/**
 * Returns the names for a row: those of people, and of what belongs to the row's organisation. Users can store any ID, which must not
 * reveal the names of other organisations' customers and projects.
 */
export function namesFor(scope: string, { Organization_ID, ProjectInfo_ID }: AnyRow): NameOf {
  const organisationOf = (place: string): string => findNamed(place)?.scope || place
  const home = organisationOf(scope || String(Organization_ID ?? ProjectInfo_ID ?? ''))
  return id => {
    const found = findNamed(id)
    return found && (!found.scope || organisationOf(found.scope) === home) ? found.name : undefined
  }
}

/**
 * The IDs of the records that were renamed while the server runs. Each table updates its rows when it is next used: all at once would
 * delay other requests.
 */
const renamed: string[] = []
/** How many records have been renamed. Pass the number to `withNewNames` later. */
export const countRenames = (): number => renamed.length

/** Returns a row with the names that have changed since `count` renames: the same object if it contains none of them. */
export function withNewNames<T extends Row>(row: T, scope: string, count: number): T {
  const nameOf = namesFor(scope, row as Row as AnyRow)
  return renamed.slice(count).reduce((row, id) => withCurrentNames(row, held => (held === id ? nameOf(id) : undefined), id), row)
}

/** Stores the name of a record after a write. If it has changed, other records get the new one. */
export function storeName({ ID }: Row, name: unknown, scope: string): void {
  onRollback(() => {
    names = undefined
  })
  const old = findNamed(ID)
  if (typeof name !== 'string' || name === old?.name) return
  names?.set(ID, { name, scope })
  if (old) renamed.push(ID)
}
