import { BufferAttribute, InstancedBufferAttribute, InstancedBufferGeometry } from 'three'
import type { ElementSource } from './elements-mesh'
import { stretchOf } from './elements-stretch'
import { OPAQUE } from './elements-table'
import type { Copy } from './package'

/** Creates the instances of one element, which share a copy of its triangles. The template element itself stays in its own mesh. */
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
  /** The instances by picking code, created for the first pick. A selection rectangle may contain thousands. */
  let ordinals: Map<number, number> | undefined
  /** Colour 0 means that the instance has the template's colour. */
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
    // The code is the instance's ID, of which only the low 24 bits fit.
    decode(code) {
      ordinals ??= new Map(Array.from(ids, (id, copy) => [id & 0xffffff, copy]))
      return ordinals.get(code) ?? -1
    }
  }
}

/** The lowest opacity, used instead of 0, since colour 0 means the template's colour. */
const FAINT = 0x01000000

/** Copies the triangles of one element into a new geometry. */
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
