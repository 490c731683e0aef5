/** Opens a model page in a frame, and waits for its models. */
import type { AnyRecord } from '@/api/endpoint'
import type { ElementName } from '@/common/elements'
import { pageAddress } from '@/runtime/address'
import { readFrom } from './library/framePage'
import type { Model } from './model'

/** Returns the URL of the server's viewer with the models of some elements. */
export function modelAddress(projectID: string, elements: readonly Pick<ElementName, 'ModelID'>[]): string {
  const ids = [...new Set(elements.map(({ ModelID }) => ModelID))].join()
  return pageAddress('/DOZuziz/view/DrawingModel/TKBIMModel.html', { projectID, ids })
}

/** Returns the URL of the server's viewer for a drawing. */
export const drawingAddress = (projectID: string, { ID, Name, CadFileName }: AnyRecord): string =>
  pageAddress('/DOZuziz/view/DrawingModel/CadRead.html', {
    projectID,
    ID,
    CadName: String(Name ?? ''),
    CadFileName: String(CadFileName ?? ''),
    editbackground: 'y'
  })

/** Returns the `Model` object of the viewer's page, or `undefined` while its models are loading. */
export const modelOf = (page: Window | undefined): Model | undefined => page && (readFrom(page, 'Model') as Model | undefined)

/** Returns the reason why a viewer shows no models: empty while they are loading, and `undefined` if the page is no viewer. */
const problemOf = (page: Window): unknown => readFrom(page, 'modelProblem')

export const isLoading = (page: Window | undefined): page is Window => !!page && !modelOf(page) && problemOf(page) === ''

/** Polling interval in milliseconds */
const interval = 200

/**
 * Resolves to the models of a page, which may take minutes to load. Rejects with the page's reason when they can't be loaded, or when
 * no viewer starts there within so many milliseconds.
 */
export async function modelIn(page: Window | undefined, patience = 60_000): Promise<Model> {
  for (let waited = 0; page && !page.closed; waited += interval) {
    const model = modelOf(page)
    if (model) return model
    const problem = problemOf(page)
    if (problem) throw new Error(String(problem))
    if (problem === undefined && waited >= patience) break
    await new Promise(done => setTimeout(done, interval))
  }
  throw new Error('模型页面没有打开')
}
