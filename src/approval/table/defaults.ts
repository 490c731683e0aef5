/** Default values of a custom form. They can refer to the user, as in "登录用户.部门", and to times, as in "时间.明天". */

import type { Dayjs } from 'dayjs'
import { parseList } from '@/entities/json'
import type { LoginUserInfo } from '@/entities/user'
import type { CustomHeader } from '@/entities/workflow'
import { ownValue } from '@/forms/formList/expression'
import type { FormValues } from '@/forms/formList/fields'
import { loadMembers } from '@/forms/pickers/members'
import { currentTime } from '@/utils/clock'
import { isField } from './columns'
import { kindOf } from './kinds'

/**
 * Adds Chinese names beside the user's own properties, so a path can use either kind. A missing
 * role, department or organisation becomes an empty string.
 */
const userOf = (user: LoginUserInfo) => ({
  ...user,
  角色: user.OrzRole?.RoleName ?? '',
  部门: user.OrzDepart?.DepartName ?? '',
  姓名: user.UserName,
  用户ID: user.UserID,
  组织名称: user.Organizations?.find(({ ID }) => ID === user.OrganizationsID)?.Name ?? ''
})

/**
 * All times come from one `now`, so they agree even around midnight. Day.js objects are immutable,
 * so `add` and `startOf` leave `now` as it is. At 10:00 on 6 February 2026, 明天 is 2026-02-07
 * 00:00:00 and 明天结束 is 2026-02-07 23:59:59.
 */
function times(): Record<string, string> {
  const now = currentTime()
  const text = (time: Dayjs) => time.format('YYYY-MM-DD HH:mm:ss')
  const days = { 今天: now, 明天: now.add(1, 'day'), 后天: now.add(2, 'day') }
  return {
    现在: text(now),
    ...Object.fromEntries(
      Object.entries(days).flatMap(([name, day]) => [
        [name, text(day.startOf('day'))],
        [`${name}结束`, text(day.endOf('day'))]
      ])
    ),
    本月: text(now.startOf('month')),
    本月结束: text(now.endOf('month'))
  }
}

/** Returns the value at a path such as "登录用户.OrzDepart.DepartID". The path is never run as code. */
function follow(path: string, known: object): string {
  // Goes one name deeper per step. Once a step finds no object, the result stays undefined through
  // the remaining names. `typeof null` is 'object', hence the second check.
  const found = path
    .trim()
    .split('.')
    .reduce<unknown>((at, name) => (typeof at === 'object' && at ? ownValue(at, name) : undefined), known)
  // A path that ends at an object, such as "登录用户.OrzDepart", gives an empty string and not
  // "[object Object]".
  return typeof found === 'string' || typeof found === 'number' ? String(found) : ''
}

/** Returns the user, or their department or role, depending on the field type. */
function ofUser({ EnterType, DefalutValue }: CustomHeader, user: ReturnType<typeof userOf>) {
  const ID = follow(DefalutValue, { 登录用户: user })
  if (EnterType === 'select') return { Value: user.角色, ShowValue: user.角色 }
  const Name = EnterType.startsWith('orz_user') ? user.姓名 : EnterType.startsWith('orz_depart') ? user.部门 : ID
  // The result has the shape that the codec of the type reads: a JSON list for types ending in
  // `_more`, otherwise an ID and a name. Without an ID the name is dropped too, so that the field
  // starts empty.
  return { Value: EnterType.endsWith('_more') ? JSON.stringify(ID ? [{ ID, Name }] : []) : ID, ShowValue: ID && Name }
}

/**
 * Returns undefined if there is no default, which `initialValues` then leaves out.
 */
function initial(header: CustomHeader, user: ReturnType<typeof userOf>): unknown {
  const { EnterType, DefalutValue: text, Placeholder } = header
  const { read } = kindOf(header)
  if (!text) return EnterType === 'label' ? Placeholder : undefined
  if (text.includes('登录用户')) return read(ofUser(header, user))
  // Has to follow the check for the user, which these types may refer to. Their other defaults
  // would need names looked up, as `listed` does for `orz_user`.
  if (EnterType.startsWith('orz_')) return undefined
  const value = EnterType.startsWith('input_datetime') && text.includes('时间.') ? follow(text, { 时间: times() }) : text
  // Some codecs read `Value` and others `ShowValue`, so both get the same text.
  return read({ Value: value, ShowValue: value })
}

/** Loads the people whom a default value lists by their IDs or names. */
async function listed(headers: readonly CustomHeader[], Organization_ID: string): Promise<FormValues> {
  const lists = headers.flatMap(({ Name, EnterType, DefalutValue }) => {
    const people = EnterType === 'orz_user' ? parseList(DefalutValue) : []
    return people.length ? [{ Name, people }] : []
  })
  // Saves the request for the members if no field needs them.
  if (!lists.length) return {}
  const members = await loadMembers({ apiType: 'OrzSysUser', Organization_ID })
  return Object.fromEntries(
    lists.map(({ Name, people }) => [Name, members.filter(({ UserID, UserName }) => people.includes(UserID) || people.includes(UserName))])
  )
}

export async function initialValues(headers: readonly CustomHeader[], user: LoginUserInfo, organisation: string): Promise<FormValues> {
  const fields = headers.filter(isField)
  // Filters on undefined only, so an empty string or an empty list still counts as a default.
  const defaults = fields.map(header => [header.Name, initial(header, userOf(user))] as const).filter(([, value]) => value !== undefined)
  return { ...Object.fromEntries(defaults), ...(await listed(fields, organisation)) }
}
