/** Filters of lists, from the boxes that are ticked on the page. */
import { Where, where } from '@/utils/where'

/** The values of the ticked boxes of a group. */
const ticked = (group: string): string[] =>
  [...document.querySelectorAll<HTMLInputElement>(`input[name="${CSS.escape(group)}"]:checked`)].map(({ value }) => value)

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
