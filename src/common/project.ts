import type { ProjectItem } from '@/entities/project'
import type { Page } from '@/runtime/pages'
import { currentScope, projectOfPage } from '@/store/currentScope'
import { filePhotoList } from './files'

/** A project's first picture in the size shown, or the app's own. */
export function projectPicture(project: ProjectItem | undefined, width: number, height: number): string {
  const [first] = filePhotoList(project?.Picture)
  if (first) return `${first.url}?width=${width}&height=${height}`
  return width <= 240 ? '/static/img/projectImg_small.jpg' : '/static/img/projectImg.jpg'
}

/** The name of the chosen project. Of another one only the server knows it. */
export const projectName = (ID: string): string => (currentScope.project?.ID === ID ? currentScope.project.Name : '')

/** The name of the project that a page is about. Empty outside a project, and for another project than the chosen one unless the query names it. */
export function pageProjectName({ path, query }: Pick<Page, 'path' | 'query'>): string {
  if (query.projectName) return query.projectName
  const isInProject = /^\/pages\/(WorkSpace|project)/.test(path)
  return isInProject ? projectName(projectOfPage({ path, query }) ?? currentScope.project?.ID ?? '') : ''
}
