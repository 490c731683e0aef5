/** Filters for lists, from conditions and from the checkboxes of a page. */
import { combineFilters, Where, where } from '@/utils/where'
import { ticked } from './page'

/**
 * Joins filters with "And", and omits empty ones. A text is a condition such as "AuditStatus=3", and must not contain anything that users
 * have typed.
 */
export const And = (...filters: readonly (Where | string | false | undefined)[]): Where =>
  combineFilters(...filters.map(filter => (typeof filter === 'string' ? filter && new Where(filter) : filter)))
export { And as whereAnd }

const any = (tests: readonly string[]): Where | undefined => (tests.length ? new Where(tests.join(' Or ')) : undefined)
const isMissing = (member: string): string => `${member}=null`

/** Returns a filter for rows whose field contains one of the ticked values of a group. */
export const getContainsWhere = (group: string, member: string): Where | undefined =>
  any(ticked(group).map(value => (value === 'null' ? isMissing(member) : `${member}.Contains(${where`${value}`})`)))

/** Returns a filter for rows whose field equals one of the ticked values of a group. */
export const getCheckboxWhere = (group: string, member: string): Where | undefined =>
  any(
    ticked(group).flatMap(value => {
      if (value === 'null') return isMissing(member)
      return /^[\w.-]+$/.test(value) ? `${member}=${value}` : []
    })
  )

/** Returns the filter that is the value of the chosen radio button of a group. */
export function getRadioWhere(group: string): Where | undefined {
  const [filter] = ticked(group)
  return filter ? new Where(filter) : undefined
}
/** Returns the order that is the value of the chosen radio button of a group. */
export const getRadioOrder = (group: string, usual = ''): string => ticked(group)[0] || usual
