/** The project and organisation whose records a page shows: from its query, else the ones that the user has chosen. */
import { first, type Query, type Received } from '@/runtime/address'
import { PageError, usePage } from '@/runtime/page'
import { currentScope, organisationIn, projectIn } from '@/store/currentScope'
import { menuDetail, mode } from '@/store/keys'

export interface PageContext {
  /** The project's ID. Pages of the office have it from their query alone: without one, reading it fails, and the page says so. */
  readonly project: string
  readonly organisation: string
  /** The name of the menu entry, or of the stage, that opened the page. */
  readonly name: string
  /** The entry's token, by which some kinds of records are parted. */
  readonly token: string
  readonly query: Received
}

/** The page was opened without saying whose records it shows. The message is for its user. */
export class NoProject extends PageError {
  override message = '请从项目中打开此页面'
}

/** `listed`: the page was opened by a project's menu entry, whose `ID` is the project's; in a detail it is the record's. */
export function usePageContext(listed = false): PageContext {
  const { query } = usePage()
  const ofProject = mode.value === 'QZ'
  const project = projectIn(query) ?? (listed && ofProject ? first(query, 'ID') : undefined) ?? currentScope.project?.ID
  return {
    get project() {
      if (!project) throw new NoProject()
      return project
    },
    organisation: organisationIn(query) ?? currentScope.organisation,
    name: first(query, 'Name') ?? (ofProject ? menuDetail.value?.Name : undefined) ?? '',
    token: first(query, 'NavToken', 'navToken', 'navtoken') ?? (ofProject ? menuDetail.value?.Token : undefined) ?? '',
    query
  }
}

/** The query for further pages of the same project, which then also show its name. */
export const projectQuery = ({ project, query: { Organization_ID, projectName } }: PageContext): Query => ({
  ProjectInfo_ID: project,
  Organization_ID,
  projectName
})

/** The record that a page is about. */
export const recordID = (query: Received): string => first(query, 'itemId', 'childrenID', 'ID') ?? ''
