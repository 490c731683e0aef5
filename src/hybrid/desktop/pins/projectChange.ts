/** Changes of the building: shows the new elements, and the replaced ones beside them. */
import type { AnyRecord } from '@/api/endpoint'
import { showError } from '@/runtime/dialogs'
import type { SelectedElement } from '../../scene/elements'
import type { Client } from '../client'
import { highLight } from '../highLight'
import { modelAddress, modelIn } from '../modelFrame'
import { changedElements, deskKinds } from './kinds'
import { type Board, createPinPanel } from './panel'

export function createProjectChange(board: Board, client: Client) {
  const { scene } = board

  return Object.assign(createPinPanel(board, deskKinds.ProjectChange), {
    async ShowSelectedModel({ AfterModel }: AnyRecord): Promise<void> {
      const after = changedElements(AfterModel)
      if (after.length) await highLight(scene, after)
      else showError('未选择模型！')
    },

    /** Marks the elements that a change has replaced in the models beside. */
    async ShowSelectedModel2({ BeforeModel }: AnyRecord): Promise<void> {
      const before = changedElements(BeforeModel)
      if (before.length) await mark(client.beside.page(), before, 5000)
      else showError('未选择模型！')
    },
    /** Opens the models that a change has replaced beside these (分屏), and marks its elements. */
    async FenPingModel({ BeforeModel }: AnyRecord): Promise<void> {
      const before = changedElements(BeforeModel)
      if (before.length) await mark(await client.beside.open(modelAddress(scene.project, before)), before)
      else showError('变更前未关联模型！')
    }
  })
}

/** Marks elements in the models beside. Does nothing if a drawing is open there. */
async function mark(page: Window | undefined, elements: readonly SelectedElement[], patience?: number): Promise<void> {
  const model = await modelIn(page, patience).catch(console.error)
  if (model) await model.HighLight(elements)
  else showError('请打开分屏模型')
}
