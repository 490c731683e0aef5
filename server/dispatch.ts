/** From an address to its area: /api/ family / project or organisation / entity / record or action. Case never matters. */
import type { Area, Call } from './area'
import { areas } from './areas'
import type { Fields } from './fields'
import { change, changeOnly, countOf, create, list, named, remove, type Stored, shown } from './generic'
import { isInOrganisation, isInProject, organisations, type User } from './people'
import { refuse } from './refusal'
import { together } from './rows'

export interface Asked {
  user: User
  method: string
  /** From "/api/" on. */
  path: string
  query: Call['query']
  sent: unknown
}

const families = new Set(['pro', 'orz', 'public', 'costpro', 'reviewpro', 'bidpro', 'tenderpro', 'investpro', 'superpro', 'system'])
/** These between entity and record mean the plain list. */
const plain = ['New', 'NewGet', 'V2', 'GetAll']

const isID = (text = ''): boolean => /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i.test(text)
const same = (a: string, b = ''): boolean => a.toLowerCase() === b.toLowerCase()

const byAddress = new Map(areas.map(area => [area.address.toLowerCase(), area]))

function read(path: string) {
  const parts = path.split('/').filter(Boolean).slice(1)
  const family = families.has(parts[0]?.toLowerCase() ?? '') ? parts.shift() : ''
  if (same('Gobal', parts[0])) parts.shift()
  const scope = isID(parts[0]) ? parts.shift() : ''
  const [entity = '', ...rest] = parts
  const variant = plain.find(word => same(word, rest[0]))
  if (variant) rest.shift()
  const area = byAddress.get(`${family}/${entity}`.toLowerCase()) ?? byAddress.get(entity.toLowerCase())
  return { isPublic: same('Public', family), scope: scope?.toLowerCase() ?? '', area, rest, variant }
}

/** The all-zero ID stands for all projects or organisations of the user. */
const all = '00000000-0000-0000-0000-000000000000'

function admit(user: User, scope: string): void {
  if (!scope || scope === all || isInProject(user, scope) || isInOrganisation(user, scope)) return
  refuse(organisations.find(scope) ? '组织内不存在该用户' : '项目内不存在该用户', 403)
}

/** A record may come wrapped in its entity's name: {ProjectBidStart: …}, what stands beside it belongs to it. */
function unwrap(sent: unknown, entity = ''): Fields {
  if (!sent || typeof sent !== 'object' || Array.isArray(sent)) return {}
  const body = sent as Fields
  const wrapper = Object.keys(body).find(key => (same(key, entity) || same(key, `Project${entity}`)) && body[key] instanceof Object)
  if (!wrapper) return body
  const { [wrapper]: record, ...beside } = body
  return { ...beside, ...(record as Fields) }
}

/** What an action's address names, when it is the one asked for. */
function places(action: string, method: string, rest: string[]): Record<string, string> | undefined {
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

const isStored = (area: Area): area is Stored => Boolean(area.rows)

function plainly(area: Stored, call: Call, method: string, [id, ...more]: string[], variant?: string): (() => unknown) | undefined {
  if (more.length || (area.rules.readOnly && method !== 'GET')) return undefined
  if (!id) {
    return {
      GET: () => list(area, call, variant),
      POST: () => create(area, call),
      PUT: area.rules.shape === 'record' ? () => changeOnly(area, call) : undefined
    }[method]
  }
  if (same('Count', id) && method === 'GET') return () => countOf(area, call)
  if (!isID(id)) return undefined
  const record = () => named(area, call, id)
  return {
    GET: () => shown(area, call, record()),
    PUT: () => change(area, call, record()),
    DELETE: () => remove(area, call, record())
  }[method]
}

export function answer({ user, method, path, query, sent }: Asked): unknown {
  const notBuilt = () => refuse(`服务器尚未提供该功能：${method} ${path}`, 501)
  const { isPublic, scope, area, rest, variant } = read(path)
  if (!area) return notBuilt()
  const { under, ownedBy, isPublic: readable } = area.rules
  if (!(isPublic && readable && method === 'GET')) admit(user, under ? (under.scopeOf(scope) ?? scope) : scope)

  const call: Call = {
    user,
    scope: ownedBy === 'user' ? user.ID : scope,
    query,
    body: unwrap(sent, area.rows?.entity),
    sent,
    shown: row => shown(area, call, row)
  }
  for (const [address, action] of Object.entries(area.actions)) {
    const found = places(address, method, rest)
    if (!found) continue
    const record = found.ID && isStored(area) ? named(area, call, found.ID) : undefined
    return together(() => action({ ...call, ...found, record } as never))
  }
  const work = isStored(area) && plainly(area, call, method, rest, variant)
  return work ? together(work) : notBuilt()
}
