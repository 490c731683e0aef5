import type { ProjectItem } from '@/entities/project'
import { currentScope } from '@/store/currentScope'
import { filePhotoList } from './files'

/** A project's first picture in the size shown, or the app's own. */
export function projectPicture(project: ProjectItem | undefined, width: number, height: number): string {
  const [first] = filePhotoList(project?.Picture)
  if (first) return `${first.url}?width=${width}&height=${height}`
  return width <= 240 ? '/static/img/projectImg_small.jpg' : '/static/img/projectImg.jpg'
}

/** The name of the chosen project. Of another one only the server knows it. */
export const projectName = (ID: string): string => (currentScope.project?.ID === ID ? currentScope.project.Name : '')
