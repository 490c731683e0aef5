import type { Box3 } from 'three'
import { extend } from './commands'
import type { Engine } from './engine'
import type { Entry, Grid } from './package'

declare module './commands' {
  /** The loaded packages. All lists have the same order, except the last two. */
  interface State {
    readonly KV_tagArray: string[]
    readonly KV_nameArrays: string[]
    readonly KV_modelArray: Entry[][]
    readonly KV_gridArray: Grid[][]
    /** IDs of the elements that have instances. */
    readonly KV_instanceIdArray: number[][]
    /** The keys of all elements except instances, and their bounding boxes in the same order. The boxes include the user's moves. */
    readonly KV_Collision_Id_Array: string[]
    readonly KV_Collision_Box_Array: Box3[]
  }
}

export function installRegistry({ models, state, onDispose }: Engine): void {
  const { packages } = models
  const merged = () => models.meshes().filter(({ source }) => !source.copies)

  extend(state, {
    get KV_tagArray() {
      return packages.map(({ tag }) => tag)
    },
    get KV_nameArrays() {
      return packages.map(({ stem }) => stem)
    },
    get KV_modelArray() {
      return packages.map(({ entries }) => entries)
    },
    get KV_gridArray() {
      return packages.map(({ grids }) => grids)
    },
    get KV_instanceIdArray() {
      return packages.map(({ templates }) => templates.map(({ id }) => id))
    },
    get KV_Collision_Id_Array() {
      return merged().flatMap(mesh => Array.from(mesh.source.ids, (_, ordinal) => mesh.key(ordinal)))
    },
    get KV_Collision_Box_Array() {
      return merged().flatMap(mesh => Array.from(mesh.source.ids, (_, ordinal) => mesh.restingBox(ordinal)))
    }
  })
  onDispose(() => models.clear())
}
