/** Creates, changes and deletes records by the rules of their area. */
import { dateTime } from '@/entities/codecs'
import type { Entity, RecordOf } from '@/entities/entity'
import { isSame } from '@/entities/merge'
import { editConflict } from '@/utils/request/error'
import type { RequestContext, Stored } from './area'
import { type AnyTable, removeWithChildren } from './children'
import { moment, now } from './clock'
import type { Fields } from './fields'
import { throwHttpError } from './httpError'
import { checkReferences, recordsToIDs } from './links'
import { organisations, personText, projects } from './people'
import { serverFields, shown } from './reading'
import { ownPart, ownRevision, revisionOf } from './revision'
import { type AnyRow, noID, type Row } from './rows'
import { toStoredValue } from './values'
import { mustNotBePending } from './workflow/records'

/**
 * Throws if somebody else has changed the record since the user saw it. With `withChildren`, what others have added to the record counts, too.
 * Requests without a revision are accepted.
 */
export function mustBeCurrent(
  rows: AnyTable,
  { ID }: Row,
  { attempt, user }: RequestContext,
  baseRevision: unknown,
  withChildren = false
): void {
  if (!baseRevision) return
  const seen = String(baseRevision)
  const isCurrent = withChildren
    ? seen === revisionOf(rows, ID, user)
    : [ownRevision(rows, ID), attempt.revisionOf(ID)].includes(ownPart(seen))
  if (!isCurrent) throwHttpError(editConflict, 409)
}

/** Whether one of the fields differs between two versions of a record. An unchanged amount may come back from a form as "1000.00". */
export function isChanged<F>({ read }: Entity<F>, fields: readonly (keyof RecordOf<F>)[], before: object, after: object): boolean {
  const [old, now] = [read(before), read(after)]
  return fields.some(field => !isSame(old[field], now[field]))
}

/** Returns the fields to store: spelled as in the record, and without those that only the server sets. */
function fieldsToStore(area: Stored, call: RequestContext, old: Fields = {}): Fields {
  if (!Object.keys(call.body).length) throwHttpError('没有要保存的内容')
  const { rules } = area
  // Clients spell the menu token in three ways, and no spelling gets past the server's fields.
  const names = ['NavToken', ...Object.keys({ ...rules.fields, ...old }), ...serverFields]
  const spellings = new Map(names.map(name => [name.toLowerCase(), name]))
  const sent = Object.fromEntries(Object.entries(call.body).map(([key, value]) => [spellings.get(key.toLowerCase()) ?? key, value]))
  const own = Object.entries(recordsToIDs(area, call, sent, old)).filter(([name]) => !serverFields.has(name) && !rules.computed?.[name])
  return Object.fromEntries(own.map(([name, value]) => [name, toStoredValue(name, value, rules, old[name])]))
}

const timeOf = (sent: unknown): string =>
  typeof sent === 'string' && !Number.isNaN(Date.parse(sent)) ? moment(sent) : throwHttpError('时间填写有误')

/**
 * Returns the server's fields that the user may set in this area. An empty person is only stored if an edit has removed it. An empty time is
 * ignored, and so is one that a form only sends back as it got it, without its seconds.
 */
function enteredServerFields({ rules }: Stored, { body }: RequestContext, old?: AnyRow): Fields {
  const isSentBack = (name: string) => name.endsWith('Time') && old && dateTime.read(body[name]) === dateTime.read(old[name])
  const isRemoved = (name: string) => old && name in body && !name.endsWith('Time')
  const given = (rules.entered ?? []).filter(name => (body[name] ? !isSentBack(name) : isRemoved(name)))
  return Object.fromEntries(given.map(name => [name, name.endsWith('Time') ? timeOf(body[name]) : body[name]]))
}

/** The fields that name a record's project or organisation. */
function ownerFields({ scope }: RequestContext): Fields {
  if (projects.scopeOf(scope)) return { ProjectInfo_ID: scope }
  return organisations.find(scope) ? { Organization_ID: scope } : {}
}

/** The initial fields of a new record. */
export function newRecord(call: RequestContext) {
  const { user } = call
  const time = now()
  return {
    ...ownerFields(call),
    ID: call.attempt.createID(),
    CreatedTime: time,
    UpdatedTime: time,
    CreatedBy: user.ID,
    CreatedUserInfo: personText(user),
    AuditStatus: 0
  }
}

/**
 * Throws if a new record would belong to neither a project nor, for record types of the office, an organisation: no list would contain it,
 * and a project's member in an organisation would be let into the office.
 */
function mustHaveOwner({ rows, rules }: Stored, scope: string): void {
  if (rules.ownedBy || rules.under) return
  const [owners, name] = rows.entity.startsWith('Orz') ? [organisations, '组织'] : [projects, '项目']
  if (!owners.find(scope)) throwHttpError(`请先选择${name}`)
}

/** Returns a record as the rules of its area complete it. Throws if they reject it. */
function completed(area: Stored, call: RequestContext, record: AnyRow, old?: AnyRow): AnyRow {
  const whole = { ...record, ...area.rules.beforeSave?.(record, call, old) }
  checkReferences(area, call, whole, old)
  return whole
}

export function create(area: Stored, call: RequestContext): AnyRow {
  mustHaveOwner(area, call.scope)
  const existing = call.attempt.existing(area.rows)
  if (existing) {
    // Its approval may have been started since the first attempt.
    mustNotBePending(area.rows, existing)
    return change(area, call, existing)
  }
  const record: AnyRow = { ...fieldsToStore(area, call), ...newRecord(call), ...enteredServerFields(area, call) }
  return shown(area, call, area.rows.insert(call.scope, completed(area, call, record)))
}

/** The fields that tell who has changed a record, and when. */
export const lastEdit = ({ user }: Pick<RequestContext, 'user'>) => ({ UpdatedTime: now(), UpdatedUserInfo: personText(user) })

export function change(area: Stored, call: RequestContext, old: AnyRow): AnyRow {
  area.rules.guard?.(old, call, false)
  const record: AnyRow = {
    ...old,
    ...fieldsToStore(area, call, old),
    ...lastEdit(call),
    ...enteredServerFields(area, call, old),
    ...ownerFields(call)
  }
  return shown(area, call, area.rows.update(old.ID, completed(area, call, record, old)))
}

/** A `guard` for what people say: others can't change their words. */
export function mustBeAuthor(written: Row, { user }: Pick<RequestContext, 'user'>): void {
  if ((written as AnyRow).CreatedBy !== user.ID) throwHttpError('只能修改或删除自己发布的内容', 403)
}

/** For a second record where there can be only one: it must not replace what somebody else has added. */
const throwTaken = (): never => throwHttpError('该内容已由他人提交，请返回刷新后再修改', 409)

/**
 * Stores a record of which there can be only one, such as the invoice of a billing. `only` is the stored one. A request that names neither
 * its ID nor its revision adds the record, and is rejected if somebody else has added it since the form was opened.
 */
export function saveOnly(area: Stored, call: RequestContext, only: Row | undefined): AnyRow {
  const { ID } = call.body
  const isEdit = call.baseRevision || (ID && ID !== noID)
  // The first attempt of this request may have added it.
  if (!only || (!isEdit && call.attempt.existing(area.rows)?.ID === only.ID)) return create(area, call)
  if (!isEdit) throwTaken()
  mustBeCurrent(area.rows, only, call, call.baseRevision)
  return change(area, call, only as AnyRow)
}

export function remove(area: Stored, call: RequestContext, old: AnyRow): AnyRow {
  area.rules.guard?.(old, call, true)
  removeWithChildren(area.rows, old)
  return old
}
