import { BufferAttribute, BufferGeometry } from 'three'
import type { ElementSource } from './elements-mesh'
import type { MeshData } from './package-mesh'

/** A mesh container as one mesh, in which every element has triangles and vertices of its own. */
export function createEntry({ position, index, colour, element, uvs, corners, vertices, boxes, glass }: MeshData): ElementSource {
  const geometry = new BufferGeometry()
  geometry.setIndex(new BufferAttribute(index, 1))
  geometry.setAttribute('position', new BufferAttribute(position, 3))
  geometry.setAttribute('element', new BufferAttribute(element, 1))
  const colours = new BufferAttribute(colour, 4, true)
  geometry.setAttribute('colour', colours)
  if (uvs) geometry.setAttribute('uvs', new BufferAttribute(uvs, 3))

  const own = new Uint32Array(colour.buffer, colour.byteOffset, colour.length / 4)
  const range = (list: Uint32Array, ordinal: number): [number, number] => [list[ordinal * 3 + 1] as number, list[ordinal * 3 + 2] as number]

  return {
    geometry,
    ids: corners.filter((_, i) => i % 3 === 0),
    boxes,
    glass,
    corners: ordinal => range(corners, ordinal),
    colour: ordinal => own[range(vertices, ordinal)[0]] ?? 0,
    recolour(ordinal, change) {
      const [first, end] = range(vertices, ordinal)
      for (let vertex = first; vertex < end; vertex++) own[vertex] = change(own[vertex] as number)
      colours.addUpdateRange(first * 4, (end - first) * 4)
      colours.needsUpdate = true
    },
    // The first byte falls from 255 with every 65,536 elements. Triangles without element give a number beyond the last.
    decode: code => (0xff0000 - (code & 0xff0000)) | (code & 0xffff)
  }
}
