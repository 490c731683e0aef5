import type { ProjectItem } from '@/entities/project'
import type { Page } from '@/runtime/pages'
import { currentScope, projectOfPage } from '@/store/currentScope'
import { filePhotoList } from './files'

/** Returns the URL of a project's first picture in this size, or of a default picture. */
export function projectPicture(project: ProjectItem | undefined, width: number, height: number): string {
  const [first] = filePhotoList(project?.Picture)
  if (first) return `${first.url}?width=${width}&height=${height}`
  return width <= 240 ? '/static/img/projectImg_small.jpg' : '/static/img/projectImg.jpg'
}

/** Returns the name of the current project. Returns an empty string for any other project, whose name isn't loaded. */
export const projectName = (ID: string): string => (currentScope.project?.ID === ID ? currentScope.project.Name : '')

/** Returns the name of a page's project: from the query, or of the current project. Otherwise, returns an empty string. */
export function pageProjectName({ path, query }: Pick<Page, 'path' | 'query'>): string {
  if (query.projectName) return query.projectName
  const isInProject = /^\/pages\/(WorkSpace|project)/.test(path)
  return isInProject ? projectName(projectOfPage({ path, query }) ?? currentScope.project?.ID ?? '') : ''
}
