/** Drawings that are pinned to the model. They open beside it. */
import type { AnyRecord } from '@/api/endpoint'
import type { Client } from '../client'
import { drawingAddress } from '../modelFrame'
import { deskKinds } from './kinds'
import { type Board, createPinPanel } from './panel'

/** Factor by which the camera is closer than usual */
const close = 10

export function createDrawings(board: Board, client: Client) {
  const { project, selection, models, camera } = board.scene
  /** ID of the drawing that was opened last, and its page. Another page may have replaced it. */
  let shownID: string | undefined
  let page: Window | undefined

  return Object.assign(createPinPanel(board, deskKinds.Darwing), {
    /** Opens a drawing beside the model, and turns the model to the selected element. */
    async OpenCad(drawing: AnyRecord): Promise<void> {
      const isShown = shownID === drawing.ID && page && page === client.beside.page()
      if (!isShown) {
        page = await client.beside.open(drawingAddress(project, drawing))
        shownID = drawing.ID
      }
      const chosen = selection.ids.value.at(-1)
      const key = chosen && models.keyOf(chosen)
      if (key) camera.FlyTo(key, false, close)
    }
  })
}
