/** A model page in a frame: where it opens, and how the page around it reaches its models. */
import type { AnyRecord } from '@/api/endpoint'
import type { ElementName } from '../scene/elements'
import type { Model } from './model'

/** The server opens its viewer here, with the models of these elements. */
export function modelAddress(projectID: string, elements: readonly Pick<ElementName, 'ModelID'>[]): string {
  const ids = [...new Set(elements.map(({ ModelID }) => ModelID))].join()
  return `/DOZuziz/view/DrawingModel/TKBIMModel.html?${new URLSearchParams({ projectID, ids })}`
}

/** And drawings here. */
export const drawingAddress = (projectID: string, { ID, Name, CadFileName }: AnyRecord): string =>
  `/DOZuziz/view/DrawingModel/CadRead.html?${new URLSearchParams({
    ...{ projectID, ID, CadName: String(Name ?? ''), CadFileName: String(CadFileName ?? '') },
    editbackground: 'y'
  })}`

/** What the viewer's page leaves once its models have come. A page of another server keeps what it has to itself. */
export function modelOf(page: Window | undefined): Model | undefined {
  try {
    return page && Reflect.get(page, 'Model')
  } catch {
    return undefined
  }
}

/** The models of a page that may still be loading; nothing where none come within so many milliseconds. */
export async function modelIn(page: Window, patience = 60_000): Promise<Model | undefined> {
  const end = Date.now() + patience
  while (Date.now() < end && !page.closed) {
    const model = modelOf(page)
    if (model) return model
    await new Promise(done => setTimeout(done, 200))
  }
}
