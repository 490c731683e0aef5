/** Changes of the building: the elements as they are now, and beside them those that they have replaced. */
import type { AnyRecord } from '@/api/endpoint'
import { showMessage } from '@/runtime/dialogs'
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
      else showMessage({ text: '未选择模型！', icon: 'error' })
    },

    /** Opens the models as they were in a page beside this one. */
    async FenPingModel({ BeforeModel }: AnyRecord): Promise<void> {
      const before = changedElements(BeforeModel)
      if (!before.length) return showMessage({ text: '变更前未关联模型！', icon: 'error' })
      const page = await client.openBeside(modelAddress(scene.project, before))
      const model = page && (await modelIn(page))
      if (model) await model.HighLight(before)
      else showMessage({ text: '请打开分屏模型', icon: 'error' })
    }
  })
}
