import { Box3, Matrix4, Vector3 } from 'three'
import { extend } from './commands'
import type { Engine } from './engine'
import type { Place } from './registry'

declare module './commands' {
  interface Commands {
    /** Returns the current bounding box of a model or of everything that is loaded. It is empty if there is nothing. */
    GetExtent(tag?: string): Box3
    /** Returns the current bounding box of elements, joined by "#". It is empty if there are none. */
    GetBoxById(keys: string): Box3
    /**
     * Moves a model: rotates it about the vertical axis through its centre, in radians, and then translates it, in millimetres. Both are
     * relative to its original position, so zeros restore that.
     */
    PlaceModel(tag: string, ...place: Place): void
  }
}

export function installPlacing({ commands, models, root, points }: Engine): void {
  extend(commands, {
    GetExtent(tag) {
      root.updateMatrixWorld()
      const extent = new Box3()
      for (const owner of models.packages) {
        if (tag !== undefined && owner.tag !== tag) continue
        for (const node of owner.nodes.keys()) extent.expandByObject(node)
      }
      return tag === undefined ? extent.expandByObject(points) : extent
    },

    GetBoxById(keys) {
      root.updateMatrixWorld()
      const all = new Box3()
      const box = new Box3()
      for (const [mesh, ordinals] of models.select(keys)) {
        for (const ordinal of ordinals) all.union(mesh.box(ordinal, box))
      }
      return all
    },

    PlaceModel(tag, ...to) {
      const owner = models.find(tag)
      if (!owner) return
      owner.place = to
      const { middle } = owner
      // The placement of a model that is still loading is applied when it is complete.
      if (!middle) return
      const [x, y, z, turn] = to
      const place = new Matrix4()
        .makeTranslation(middle.clone().add(new Vector3(x, y, z)))
        .multiply(new Matrix4().makeRotationZ(turn))
        .multiply(new Matrix4().makeTranslation(middle.clone().negate()))
      models.place(owner, place)
      commands.ShowProcess()
    }
  })
}
