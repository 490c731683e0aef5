import { extend } from '../commands'
import type { Engine } from '../engine'
import type { Selection } from '../registry'

declare module '../commands' {
  interface Commands {
    /** Pairs of elements, one from each of two lists of keys, whose boxes meet. Copies take no part. */
    CollisionDetection(keys1: string, keys2: string): [string, string][]
  }
}

export function installClash({ commands, models }: Engine): void {
  /** Where the elements of a selection stand, in the order of loading. */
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
