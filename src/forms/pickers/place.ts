/** The project or organisation whose records a picker offers: those of its page by default. */
import { currentPage } from '@/runtime/pages'
import { currentScope, organisationIn, projectOfPage } from '@/store/currentScope'

export interface Place {
  ProjectID?: string
  Organization_ID?: string
}

const page = () => currentPage() ?? { path: '', query: {} }

export const projectOf = ({ ProjectID }: Place): string => ProjectID || projectOfPage(page()) || (currentScope.project?.ID ?? '')

export const organisationOf = ({ Organization_ID }: Place): string =>
  Organization_ID || organisationIn(page().query) || currentScope.organisation
