import { extend } from '../commands'
import type { Engine } from '../engine'
import type { Selection } from '../registry'

declare module '../commands' {
  interface Commands {
    /** Returns pairs of elements whose bounding boxes intersect, one from each list of keys. Instances are ignored. */
    CollisionDetection(keys1: string, keys2: string): [string, string][]
  }
}

export function installClash({ commands, models }: Engine): void {
  /** Returns the bounding boxes of the selected elements, in loading order. */
  const boxesOf = (elements: Selection) =>
    [...elements].flatMap(([mesh, ordinals]) =>
      mesh.source.copies ? [] : Array.from(ordinals, ordinal => ({ key: mesh.key(ordinal), box: mesh.restingBox(ordinal) }))
    )

  extend(commands, {
    CollisionDetection(keys1, keys2) {
      const others = boxesOf(models.select(keys2))
      return boxesOf(models.select(keys1)).flatMap(({ key, box }) =>
        others.filter(other => box.intersectsBox(other.box)).map((other): [string, string] => [key, other.key])
      )
    }
  })
}
