/** The axis grids of the models, one for each storey. */
import type { Engine } from '../engine/engine'
import { disposeObject } from '../engine/viewer'
import type { Models } from './models'

export const createGrids = ({ commands, grids, state }: Engine, models: Models) => ({
  /** Draws the grids of a model, which are hidden at first, and returns the names of its storeys. */
  addGrid(tag: string): { id?: string; gridName: string[] } {
    const drawn = state.KV_CrossPoints.length
    const gridName = commands.GetGridList(tag)
    // The engine would show the intersections of all storeys with each of them.
    for (const point of state.KV_CrossPoints.splice(drawn)) disposeObject(point)
    return { id: models.list.value.find(model => model.tag === tag)?.ID, gridName }
  },

  ShowGridLine: (tag: string, storey: string, visible: boolean): void => commands.ShowGrid(`${tag}_${storey}`, visible),

  /** Removes all grids. They can be added again. */
  removeAllGridLine(): void {
    for (const node of [...grids.children]) disposeObject(node)
    state.KV_CrossPoints = []
    commands.ShowProcess()
  }
})
