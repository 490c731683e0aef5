/*
 * Wraps the arrays of a mesh container in a geometry, without copying vertices or triangles, and
 * gives access to its elements by ordinal. Colours have two views of the same memory: bytes for
 * the renderer and one 32-bit number per vertex for the methods here. A change of colour writes
 * through the second view, then marks the range for upload.
 */
import { BufferAttribute, BufferGeometry, Vector3 } from 'three'
import type { ElementSource } from './elements-mesh'
import { OPAQUE } from './elements-table'
import type { MeshData } from './package-mesh'

/** Creates one mesh from a mesh container. Each element has its own triangles and vertices. */
export function createEntry(data: MeshData): ElementSource {
  const { position, index, colour, element, uvs, corners, vertices, boxes, order, glass } = data
  const geometry = new BufferGeometry()
  geometry.setIndex(new BufferAttribute(index, 1))
  geometry.setAttribute('position', new BufferAttribute(position, 3))
  geometry.setAttribute('element', new BufferAttribute(element, 1))
  const colours = new BufferAttribute(colour, 4, true)
  geometry.setAttribute('colour', colours)
  if (uvs) geometry.setAttribute('uvs', new BufferAttribute(uvs, 3))

  // The byte offset must be a multiple of 4, otherwise the constructor throws.
  const packed = new Uint32Array(colour.buffer, colour.byteOffset, colour.length / 4)
  /** The colours from the package, for elements that have been recoloured. */
  const original = new Map<number, Uint32Array>()
  const ids = new Uint32Array(corners.length / 3)
  for (let ordinal = 0; ordinal < ids.length; ordinal++) ids[ordinal] = corners[ordinal * 3] as number
  // Both lists hold three numbers per element: ID, first and end, with the end excluded.
  const range = (list: Uint32Array, ordinal: number): [number, number] => [list[ordinal * 3 + 1] as number, list[ordinal * 3 + 2] as number]

  const changed = (first: number, end: number): void => {
    // Update ranges count array entries, not vertices: vertices 10 to 12 give start 40 and count
    // 8.
    colours.addUpdateRange(first * 4, (end - first) * 4)
    colours.needsUpdate = true
  }

  return {
    geometry,
    origin: new Vector3(...data.origin),
    ids,
    boxes,
    order,
    glass,
    corners: ordinal => range(corners, ordinal),
    colour: ordinal => packed[range(vertices, ordinal)[0]] ?? 0,
    recolour(ordinal, change) {
      const [first, end] = range(vertices, ordinal)
      // Only the first change saves the colours, so repeated changes don't overwrite those from
      // the package.
      if (!original.has(ordinal)) original.set(ordinal, packed.slice(first, end))
      for (let vertex = first; vertex < end; vertex++) packed[vertex] = change(packed[vertex] as number)
      changed(first, end)
    },
    translucent: ordinal => packed.subarray(...range(vertices, ordinal)).some(colour => colour < OPAQUE),
    restore(ordinal) {
      const colour = original.get(ordinal)
      if (!colour) return
      // The next `recolour` then saves the colours anew.
      original.delete(ordinal)
      const [first, end] = range(vertices, ordinal)
      packed.set(colour, first)
      changed(first, end)
    },
    // The first byte decreases from 255 with every 65,536 elements. Triangles without an element return an ordinal after the last one.
    decode: code => (0xff0000 - (code & 0xff0000)) | (code & 0xffff)
  }
}
