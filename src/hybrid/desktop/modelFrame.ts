/** A model page in a frame: where it opens, and how the page around it reaches its models. */
import type { AnyRecord } from '@/api/endpoint'
import type { ElementName } from '@/common/elements'
import { readFrom, waitFor } from './library/framePage'
import type { Model } from './model'

/** The server opens its viewer here, with the models of these elements. */
export function modelAddress(projectID: string, elements: readonly Pick<ElementName, 'ModelID'>[]): string {
  const ids = [...new Set(elements.map(({ ModelID }) => ModelID))].join()
  return `/DOZuziz/view/DrawingModel/TKBIMModel.html?${new URLSearchParams({ projectID, ids })}`
}

/** And drawings here. */
export const drawingAddress = (projectID: string, { ID, Name, CadFileName }: AnyRecord): string =>
  `/DOZuziz/view/DrawingModel/CadRead.html?${new URLSearchParams({
    projectID,
    ID,
    CadName: String(Name ?? ''),
    CadFileName: String(CadFileName ?? ''),
    editbackground: 'y'
  })}`

/** The `Model` object of the viewer's page, once its models have been loaded. */
export const modelOf = (page: Window | undefined): Model | undefined => page && (readFrom(page, 'Model') as Model | undefined)

/** The models of a page that may still be loading; nothing where none come within so many milliseconds. */
export const modelIn = (page: Window, patience?: number): Promise<Model | undefined> =>
  waitFor(page, 'Model', patience) as Promise<Model | undefined>
