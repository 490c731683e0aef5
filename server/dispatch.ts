/** Answers requests: checks what the user may do, and runs the action of an area or a standard one. */
import { isID, matchAddress, parsePath, same, withoutAlias } from './addresses'
import { type Area, homeOf, includesChildren, isHarmless, isUnguarded, type RequestContext, type Stored } from './area'
import type { Fields } from './fields'
import { throwHttpError } from './httpError'
import { type Attempt, firstAttempt, once } from './idempotency'
import { mayEnter, organisations, type User } from './people'
import { answerList, countOf, list, shown, visibleRecord } from './reading'
import { withRevisions } from './revision'
import type { AnyRow, Row, Table } from './rows'
import { change, create, mustBeCurrent, remove, saveOnly } from './saving'
import { runInTransaction } from './transaction'
import { linkElements } from './viewer/links'
import { mustNotBePending } from './workflow/records'

interface ApiRequest {
  user: User
  method: string
  /** Starts with "/api/". */
  path: string
  query: RequestContext['query']
  /** The query as text. */
  search: string
  sent: unknown
}

/** Throws if the user may not enter the project or organisation in a URL, or that of the parent record which replaces it. */
function checkAccess(user: User, scope: string, { under }: Area['rules']): void {
  const parentScope = under?.scopeOf(scope)
  if (mayEnter(user, parentScope ?? scope)) return
  if (under && parentScope === undefined) throwHttpError('该数据不存在或已被删除', 404)
  throwHttpError(organisations.find(scope) ? '组织内不存在该用户' : '项目内不存在该用户', 403)
}

/** Limits an area to the records that a request at /api/Public names, or returns `undefined` if it names none. */
function publicPart(area: Area, { method, query }: ApiRequest, [id]: string[]): Area | undefined {
  const { publicBy } = area.rules
  if (!publicBy || method !== 'GET') return undefined
  const named = publicBy === 'ID' ? id : new RegExp(`\\b${publicBy} *==? *GUID\\("([^"]+)"\\)`, 'i').exec(query('where') ?? '')?.[1]
  if (!isID(named)) return undefined
  return { ...area, actions: {}, rules: { ...area.rules, visible: row => same(String(row[publicBy]), named) } }
}

/**
 * Returns the fields of the sent record, which can be wrapped in the name of its entity: {ProjectBidStart: …}. Fields beside the wrapper
 * are added. If there is also an ID, as in {ProjectContract: …, ProjectContract_ID: …}, the inner object is a related record and no
 * wrapper.
 */
function unwrap(sent: unknown, entity = ''): Fields {
  if (!sent || typeof sent !== 'object' || Array.isArray(sent)) return {}
  const body = sent as Fields
  const isWrapper = (key: string) => (same(key, entity) || same(key, `Project${entity}`)) && !(`${key}_ID` in body)
  const wrapper = Object.keys(body).find(key => isWrapper(key) && body[key] instanceof Object)
  if (!wrapper) return body
  const { [wrapper]: record, ...beside } = body
  return { ...beside, ...(record as Fields) }
}

/** Returns the standard endpoint for a request, or `undefined` if the area has none. */
function standardAction(area: Stored, call: RequestContext, method: string, [id, ...more]: string[]): (() => unknown) | undefined {
  const { readOnly, shape } = area.rules
  if (method === 'PUT' && isID(id) && same('Relation', more.join('/')))
    return () => linkElements(area.rows, call, call.reference(area.rows, id))
  if (more.length || (readOnly && method !== 'GET')) return undefined
  if (!id) {
    return {
      GET: () => answerList(area, call),
      POST: call.create,
      PUT: shape === 'record' ? () => saveOnly(area, call, area.rows.all(call.scope)[0]) : undefined
    }[method]
  }
  if (same('Count', id) && method === 'GET') return () => countOf(area, call)
  if (!isID(id)) return undefined
  return {
    GET: () => shown(area, call, visibleRecord(area, call, id)),
    PUT: () => change(area, call, call.target(area.rows, id)),
    DELETE: () => remove(area, call, call.target(area.rows, id))
  }[method]
}

const throwNotBuilt = (method: string, path: string) => throwHttpError(`服务器尚未提供该功能：${method} ${path}`, 501)

function createContext(area: Area, request: ApiRequest, scope: string, attempt: Attempt, action?: object): RequestContext {
  const { user, method, path, query, sent } = request
  const stored = () => (area.rows ? (area as Stored) : throwHttpError('该数据不能直接修改'))
  const { BaseRevision = query('BaseRevision'), ...body } = unwrap(sent, area.rows?.entity)
  function find<T extends Row>(rows: Table<T>, id: unknown): T {
    const home = area.rows?.entity === rows.entity ? area : (homeOf(rows) ?? { rows, rules: {} })
    return visibleRecord(home as unknown as Stored, call, String(id)) as unknown as T
  }
  const deleted = method === 'DELETE' ? path.split('/').findLast(isID) : undefined
  const call: RequestContext = {
    user,
    query,
    sent,
    attempt,
    scope: area.rules.ownedBy === 'user' ? user.ID : scope,
    body,
    baseRevision: String(BaseRevision ?? '') || undefined,
    reference(rows, id, baseRevision = call.baseRevision) {
      const record = find(rows, id)
      mustBeCurrent(rows, record, call, baseRevision, same(record.ID, deleted) || (action && includesChildren(action)))
      return record
    },
    target(rows, id, baseRevision) {
      if (!action || !isHarmless(action)) mustNotBePending(rows, find(rows, id))
      return call.reference(rows, id, baseRevision)
    },
    shown: row => shown(area, call, row),
    list: () => list(stored(), call),
    create: () => create(stored(), call),
    change: record => change(stored(), call, record as AnyRow)
  }
  return call
}

function runAction(area: Area, request: ApiRequest, { scope, rest }: { scope: string; rest: string[] }, attempt: Attempt): unknown {
  const { method, path } = request
  const plainRest = withoutAlias(rest)
  for (const [address, action] of Object.entries(area.actions)) {
    const found = matchAddress(address, method, rest) ?? matchAddress(address, method, plainRest)
    if (!found) continue
    const call = createContext(area, request, scope, attempt, action)
    const find = (rows: Table, id: string) => (method === 'GET' ? visibleRecord(area as Stored, call, id) : call.target(rows, id))
    const record = found.ID && area.rows ? find(area.rows, found.ID) : undefined
    if (record && method !== 'GET' && !isUnguarded(action)) area.rules.guard?.(record as AnyRow, call, method === 'DELETE')
    const response = action({ ...call, ...found, record } as never)
    return area.rows ? withRevisions(response, area.rows, request.user) : response
  }
  const work = area.rows && standardAction(area as Stored, createContext(area, request, scope, attempt), method, plainRest)
  return work ? work() : throwNotBuilt(method, path)
}

/** Separates the idempotency key from a request. Like the revision, it is in the JSON object, otherwise in the query. */
function takeKey({ query, search, sent }: ApiRequest): { key: string; sent: unknown; content: unknown } {
  const isObject = sent instanceof Object && !Array.isArray(sent)
  const { ClientKey = query('ClientKey'), ...fields } = isObject ? (sent as Fields) : {}
  const rest = isObject ? fields : sent
  return { key: String(ClientKey ?? ''), sent: rest, content: [search.replaceAll(/[?&](ClientKey|BaseRevision)=[^&]*/gi, ''), rest] }
}

export function handleRequest(asked: ApiRequest): unknown {
  const { user, method, path } = asked
  const { isPublic, area: whole, ...target } = parsePath(path)
  if (!whole) return throwNotBuilt(method, path)
  const publicArea = isPublic && !mayEnter(user, target.scope) ? publicPart(whole, asked, target.rest) : undefined
  if (!publicArea) checkAccess(user, target.scope, whole.rules)
  const area = publicArea ?? whole

  const { key, sent, content } = takeKey(asked)
  const work = (attempt: Attempt) => runAction(area, { ...asked, sent }, target, attempt)
  return runInTransaction(() => (key ? once({ user, endpoint: `${method} ${path}`, key, content }, work) : work(firstAttempt)))
}
