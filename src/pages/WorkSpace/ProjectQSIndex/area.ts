/** The issues of a menu entry, and the tabs of their list. */

import { crud } from '@/api/crud'
import { CreateQSProblem, deleteIssue, EditQSProblem, getIssueDetail, getIssueList, getIssueListCount } from '@/api/ProjectQSIndex'
import { issue, issueStates } from '@/entities/issue'
import type { Tab } from '@/shapes/area/area'
import type { Listed } from '@/shapes/area/records'
import { defineSharedList } from '@/store/sharedLists'
import { currentTime } from '@/utils/clock'
import { combineFilters, startOfDay, where } from '@/utils/where'

/**
 * These codes go into the filters of the tabs below.
 */
const { published, answered, completed } = issueStates
/**
 * Also the list of accepted values: any other `QSType` in the query counts as no choice, so both
 * types are shown.
 */
const types = ['安全', '质量']

/** The types of issue that a menu entry holds. */
export const typesOf = (QSType = ''): string[] => (types.includes(QSType) ? [QSType] : types)

export const issues: Listed = {
  entity: issue,
  api: {
    ...crud(getIssueList, CreateQSProblem, EditQSProblem, deleteIssue, getIssueListCount),
    // Must follow the spread to replace the `find` that `crud` may provide. It passes the options
    // on to the request for a single issue.
    find: ({ project: projectID }, id, options) => getIssueDetail({ projectID, id }, options)
  },
  sharedList: defineSharedList('zj_project', 'SET_QSISSUESLIST', 'QSissuesList'),
  list: {
    size: 8,
    // Conditions that don't apply are false or otherwise empty. For `QSType` "安全" and `Sponsor`
    // "施工", two conditions remain; without either, none does. Issues that have no sponsor are
    // listed with those of "监理".
    where: ({ query: { QSType = '', Sponsor } }) =>
      combineFilters(
        types.includes(QSType) && where`QSType=${QSType}`,
        Sponsor === '监理' && where`Sponsor=null Or Sponsor=${Sponsor}`,
        Sponsor === '施工' && where`Sponsor=${Sponsor}`
      )
  }
}

/**
 * The tabs overlap: a published issue past its deadline is in the second and the third one. Drafts
 * appear only in the first, which has no filter.
 */
export const tabs: Tab[] = [
  { text: '全部' },
  { text: '处理中', where: where`AuditStatus=${published} Or AuditStatus=${answered}` },
  {
    text: '已延期',
    // Read at each request, because a page can stay open overnight.
    get where() {
      // An answered issue is not matched here, even after its deadline; it stays in the second
      // tab.
      return where`Deadline<=${startOfDay(currentTime().toDate())} And AuditStatus=${published}`
    }
  },
  { text: '已完成', where: where`AuditStatus=${completed}` }
]
