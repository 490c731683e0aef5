import { shallowReactive } from 'vue'
import type { ProjectItem } from '@/entities/project'
import { type Page, pages } from '@/runtime/pages'
import { currentScope, projectOfPage } from '@/store/currentScope'
import { filePhotoList } from './files'

/** Returns the URL of a project's first picture in this size, or of a default picture. */
export function projectPicture(project: ProjectItem | undefined, width: number, height: number): string {
  const [first] = filePhotoList(project?.Picture)
  if (first) return `${first.url}?width=${width}&height=${height}`
  return width <= 240 ? '/static/img/projectImg_small.jpg' : '/static/img/projectImg.jpg'
}

/** The names of other projects that have been loaded, by ID. */
export const otherProjects = shallowReactive(new Map<string, string>())

/** Returns the name of a project. Returns an empty string if it hasn't been loaded. */
export const projectName = (ID: string): string =>
  (currentScope.project?.ID === ID && currentScope.project.Name) || (otherProjects.get(ID) ?? '')

/** Returns the ID of the project to which a page belongs, or `undefined`. */
export const pageProject = ({ path, query }: Pick<Page, 'path' | 'query'>): string | undefined =>
  /^\/pages\/(WorkSpace|project)/.test(path) ? (projectOfPage({ path, query }) ?? currentScope.project?.ID) : undefined

/** Returns the name of a page's project: from the query, or by its ID. Returns an empty string if it is unknown. */
export const pageProjectName = (page: Pick<Page, 'path' | 'query'>): string =>
  page.query.projectName || projectName(pageProject(page) ?? '')

/** Gives the open pages of a project its current name, which the user may just have changed. */
export function renameProject(ID: string, name: string): void {
  for (const page of pages) if (projectOfPage(page) === ID) page.query.projectName = name
}
