/**
 * Finds the area and the action of a URL. URLs are case-insensitive: /api/ family / project or organisation / entity / record or action.
 * All parts but the entity are optional.
 */
import type { Area } from './area'
import { areas } from './areas'

const families = new Set(['pro', 'orz', 'public', 'costpro', 'reviewpro', 'bidpro', 'tenderpro', 'investpro', 'superpro', 'system'])
/** After an entity, these are aliases of its list, unless the area has an action with this name. */
const listAliases = ['New', 'NewGet', 'V2', 'GetAll']

export const isID = (text = ''): boolean => /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i.test(text)
export const same = (a: string, b = ''): boolean => a.toLowerCase() === b.toLowerCase()

/** Returns the rest of a URL after its entity, without an alias of the list. */
export const withoutAlias = (rest: string[]): string[] => (listAliases.some(word => same(word, rest[0])) ? rest.slice(1) : rest)

/** Merges areas with the same URL: a service can add endpoints to an area with records. */
function mergeAreas(one: Area, other: Area): Area {
  const twice = Object.keys(one.actions).find(action => Object.hasOwn(other.actions, action))
  if ((one.rows && other.rows) || twice) throw new Error(`Two areas answer at ${one.address}: ${twice ?? 'both hold records'}`)
  return { ...(one.rows ? one : other), actions: { ...one.actions, ...other.actions } }
}

/** Actions with fewer parameters are matched first: "GET Count" before "GET {name}". */
const parameterCount = (action: string): number => action.split('{').length

const byAddress = new Map<string, Area>()
for (const area of areas) {
  const address = area.address.toLowerCase()
  const other = byAddress.get(address)
  byAddress.set(address, other ? mergeAreas(other, area) : area)
}
for (const area of byAddress.values())
  area.actions = Object.fromEntries(Object.entries(area.actions).toSorted(([one], [other]) => parameterCount(one) - parameterCount(other)))

export function parsePath(path: string) {
  const parts = path.split('/').filter(Boolean).slice(1).map(decodeURIComponent)
  const family = families.has(parts[0]?.toLowerCase() ?? '') ? parts.shift() : ''
  if (same('Gobal', parts[0])) parts.shift()
  const scope = isID(parts[0]) ? parts.shift() : ''
  const [entity = '', ...rest] = parts
  const area = byAddress.get(`${family}/${entity}`.toLowerCase()) ?? byAddress.get(entity.toLowerCase())
  return { isPublic: same('Public', family), scope: scope?.toLowerCase() ?? '', area, rest }
}

/** Returns the parameters of an action's URL, or `undefined` if the request doesn't match it. */
export function matchAddress(action: string, method: string, rest: string[]): Record<string, string> | undefined {
  const [verb, address = ''] = action.split(' ')
  const parts = address.split('/').filter(Boolean)
  if (verb !== method || parts.length !== rest.length) return undefined
  const found: Record<string, string> = {}
  for (const [i, part] of parts.entries()) {
    const given = rest[i] ?? ''
    const name = /^\{(.+)\}$/.exec(part)?.[1]
    if (name === 'ID' ? !isID(given) : !name && !same(part, given)) return undefined
    if (name) found[name] = given
  }
  return found
}
