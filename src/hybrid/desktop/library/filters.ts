/** Filters of lists, from what is ticked on the page. `combineFilters` joins them, and leaves out those that ask for nothing. */
import { Where, where } from '@/utils/where'
import { ticked } from './page'

const any = (tests: readonly string[]): Where | undefined => (tests.length ? new Where(tests.join(' Or ')) : undefined)
const isMissing = (member: string): string => `${member}=null`

/** Rows whose field contains one of the ticked values. `member` is the page's own, never typed. */
export const getContainsWhere = (group: string, member: string): Where | undefined =>
  any(ticked(group).map(value => (value === 'null' ? isMissing(member) : `${member}.Contains(${where`${value}`})`)))

/** Rows whose field equals one of them. */
export const getCheckboxWhere = (group: string, member: string): Where | undefined =>
  any(
    ticked(group).flatMap(value => {
      if (value === 'null') return isMissing(member)
      return /^[\w.-]+$/.test(value) ? `${member}=${value}` : []
    })
  )

/** The filter that stands as the value of the chosen button. Only markup of the client's own may name filters. */
export function getRadioWhere(group: string): Where | undefined {
  const [filter] = ticked(group)
  return filter ? new Where(filter) : undefined
}
/** The order that stands there, or else the usual one. */
export const getRadioOrder = (group: string, usual = ''): string => ticked(group)[0] || usual
