import type { BufferAttribute } from 'three'
import type { ElementSource } from './elements-mesh'

/** The range of an element's triangles in the arrays of its mesh. */
export interface Stretch {
  /** The index of the mesh, in which the element's corners go from `first` to `end`. */
  list: ArrayLike<number>
  first: number
  end: number
  /** The lowest vertex that the element uses, and the length of its vertex range. */
  lowest: number
  vertices: number
}

export function stretchOf({ geometry, corners }: ElementSource, ordinal: number): Stretch {
  const list = (geometry.index as BufferAttribute).array
  const [first, end] = corners(ordinal)
  let lowest = Infinity
  let highest = -1
  for (let n = first; n < end; n++) {
    const vertex = list[n] as number
    if (vertex < lowest) lowest = vertex
    if (vertex > highest) highest = vertex
  }
  if (highest < 0) lowest = 0
  return { list, first, end, lowest, vertices: highest - lowest + 1 }
}
