/** Drawings that are pinned to the model. They open beside it. */
import type { AnyRecord } from '@/api/endpoint'
import type { Client } from '../client'
import { readFrom } from '../library/framePage'
import { drawingAddress } from '../modelFrame'
import { deskKinds } from './kinds'
import { type Board, createPinPanel } from './panel'

/** Factor by which the camera is closer than usual */
const close = 10

export function createDrawings(board: Board, client: Client) {
  const { project, selection, models, camera } = board.scene

  return Object.assign(createPinPanel(board, deskKinds.Darwing), {
    /** Opens a drawing beside the model, and turns the model to the selected element. */
    async OpenCad(drawing: AnyRecord): Promise<void> {
      const address = drawingAddress(project, drawing)
      const page = client.beside.page()
      const isShown = page && String(readFrom(page, 'location')).endsWith(address)
      if (!isShown) await client.beside.open(address)
      const chosen = selection.ids.value.at(-1)
      const key = chosen && models.keyOf(chosen)
      if (key) camera.FlyTo(key, false, close)
    }
  })
}
