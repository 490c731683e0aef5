/** The page context: project, organisation and menu token of a page, from its query, otherwise the current ones. */
import { first, type PageQuery, type Query } from '@/runtime/address'
import { PageError, usePage } from '@/runtime/page'
import { currentScope, organisationIn, projectOfPage } from '@/store/currentScope'
import { menuDetail, mode } from '@/store/keys'

export interface PageContext {
  /** The project's ID. In office mode it must be in the query; otherwise reading it throws, and the page shows a message instead. */
  readonly project: string
  readonly organisation: string
  /** The name of the menu entry or stage that has opened the page. */
  readonly name: string
  /** The menu token, which groups the records of some types. */
  readonly token: string
  readonly query: PageQuery
}

/** Thrown if the query of a page contains no project. The message is for the user. */
export class NoProject extends PageError {
  override message = '请从项目中打开此页面'
}

export function usePageContext(): PageContext {
  const page = usePage()
  const { query } = page
  const ofProject = mode.value === 'QZ'
  const project = projectOfPage(page) ?? currentScope.project?.ID
  return {
    get project() {
      if (project) return project
      const error = new NoProject()
      // Loaders catch the error, and would offer a retry, which can't help.
      page.problem = error.message
      throw error
    },
    // The project that a link names can still be loading, and with it its organisation.
    get organisation() {
      return organisationIn(query) ?? currentScope.organisation
    },
    name: first(query, 'Name') ?? (ofProject ? menuDetail.value?.Name : undefined) ?? '',
    token: first(query, 'NavToken', 'navToken', 'navtoken') ?? (ofProject ? menuDetail.value?.Token : undefined) ?? '',
    query
  }
}

/** Returns the query for other pages of the same project, which then also show its name. */
export const projectQuery = ({ project, query: { Organization_ID, projectName } }: PageContext): Query => ({
  ProjectInfo_ID: project,
  Organization_ID,
  projectName
})

/** Returns the ID of the page's record. */
export const recordID = (query: PageQuery): string => first(query, 'itemId', 'childrenID', 'ID') ?? ''
