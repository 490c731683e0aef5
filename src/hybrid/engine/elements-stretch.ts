import type { BufferAttribute } from 'three'
import type { ElementSource } from './elements-mesh'

/** Where an element's triangles are in the arrays of its mesh. */
export interface Stretch {
  /** The vertex of each triangle corner of the mesh, and which of them draw the element. */
  list: ArrayLike<number>
  first: number
  end: number
  /** The first of the vertices that they name, and how many there are. */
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
