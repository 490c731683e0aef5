/** The axes of the buildings, storey by storey. */
import type { Engine } from '../engine/engine'
import { disposeObject } from '../engine/viewer'
import type { Models } from './models'

export const createGrids = ({ commands, grids, state }: Engine, models: Models) => ({
  /** Draws the axes of a model, all hidden, and names its storeys. */
  addGrid(tag: string): { id?: string; gridName: string[] } {
    return { id: models.list.value.find(model => model.tag === tag)?.ID, gridName: commands.GetGridList(tag) }
  },

  ShowGridLine: (tag: string, storey: string, visible: boolean): void => commands.ShowGrid(`${tag}_${storey}`, visible),

  /** They can be drawn again. */
  removeAllGridLine(): void {
    for (const node of [...grids.children]) disposeObject(node)
    state.KV_CrossPoints = []
    commands.ShowProcess()
  }
})
