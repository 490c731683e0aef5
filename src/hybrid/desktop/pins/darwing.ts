/** Drawings pinned to the model. One can be read beside it. */
import type { AnyRecord } from '@/api/endpoint'
import { baseUrl } from '@/store/keys'
import type { Client } from '../client'
import { deskKinds } from './kinds'
import { type Board, createPinPanel } from './panel'

/** How much nearer than usual the camera goes. */
const close = 10

export function createDarwing(board: Board, client: Client) {
  const { project, selection, models, camera } = board.scene
  let currentCad = ''

  return Object.assign(createPinPanel(board, deskKinds.Darwing), {
    /** Opens a drawing beside the model, and turns this to the element that is chosen. */
    OpenCad({ ID, Name, CadFileName }: AnyRecord): void {
      if (currentCad !== ID) {
        const query = { projectID: project, CadFileName: String(CadFileName ?? ''), ID, CadName: String(Name), editbackground: 'y' }
        client.openBeside(`${baseUrl.value}/DOZuziz/view/DrawingModel/CadRead.html?${new URLSearchParams(query)}`)
        currentCad = ID
      }
      const chosen = selection.ids.value.at(-1)
      const key = chosen && models.keyOf(chosen)
      if (key) camera.FlyTo(key, false, close)
    }
  })
}
