import { BufferAttribute, InstancedBufferAttribute, InstancedBufferGeometry } from 'three'
import type { ElementSource } from './elements-mesh'
import { stretchOf } from './elements-stretch'
import { OPAQUE } from './elements-table'
import type { Copy } from './package'

/** Copies of one element, drawn from a single set of its triangles. The template itself stays where its own mesh has it. */
export function createCopies(copies: Copy[], template: ElementSource, ordinal: number): ElementSource {
  const geometry = shapeOf(template, ordinal)
  const offsets = new Float32Array(copies.flatMap(copy => copy.offset))
  const ids = Uint32Array.from(copies, copy => copy.id)
  const colours = new Uint32Array(copies.length)
  const colourBytes = new InstancedBufferAttribute(new Uint8Array(colours.buffer), 4, true)
  geometry.instanceCount = copies.length
  geometry.setAttribute('offset', new InstancedBufferAttribute(offsets, 3))
  geometry.setAttribute('ownColour', colourBytes)
  geometry.setAttribute(
    'eid',
    new InstancedBufferAttribute(Uint8Array.from(copies.flatMap(({ id }) => [id >> 16, id >> 8, id, 0])), 4, true)
  )

  const box = template.boxes.subarray(ordinal * 6, ordinal * 6 + 6)
  const templateColour = template.colour(ordinal)
  const templateGlass = template.glass[ordinal] as number
  /** A clear colour means that the copy has its template's. */
  const colour = (copy: number): number => colours[copy] || templateColour

  return {
    geometry,
    origin: template.origin,
    ids,
    boxes: Float32Array.from(
      { length: copies.length * 6 },
      (_, i) => (box[i % 6] as number) + (offsets[Math.floor(i / 6) * 3 + (i % 3)] as number)
    ),
    glass: new Uint8Array(copies.length).fill(templateGlass),
    copies: true,
    corners: () => [0, geometry.index?.count ?? 0],
    offset: copy => offsets.subarray(copy * 3, copy * 3 + 3),
    colour,
    recolour(copy, change) {
      const next = change(colour(copy))
      colours[copy] = next < FAINT ? next + FAINT : next
      colourBytes.needsUpdate = true
    },
    translucent: copy => (colours[copy] ? colours[copy] < OPAQUE : !!templateGlass),
    restore(copy) {
      colours[copy] = 0
      colourBytes.needsUpdate = true
    },
    // The code is the copy's id, or of a long one the low 24 bits.
    decode: code => ids.findIndex(id => (id & 0xffffff) === code)
  }
}

/** The faintest opacity there is, in place of none. */
const FAINT = 0x01000000

/** The triangles of one element as a geometry of their own. */
function shapeOf(template: ElementSource, ordinal: number): InstancedBufferGeometry {
  const shape = new InstancedBufferGeometry()
  const { list, first, end, lowest, vertices } = stretchOf(template, ordinal)
  const index = Uint32Array.from({ length: end - first }, (_, n) => (list[first + n] as number) - lowest)
  shape.setIndex(new BufferAttribute(index, 1))
  for (const [name, { array, itemSize, normalized }] of Object.entries(template.geometry.attributes) as [string, BufferAttribute][]) {
    const values = array.slice(lowest * itemSize, (lowest + vertices) * itemSize)
    shape.setAttribute(name, new BufferAttribute(values, itemSize, normalized))
  }
  return shape
}
