import type { Box3, BufferAttribute } from 'three'
import { createEntry } from '../elements-entry'
import { ElementMesh } from '../elements-mesh'
import { sortByPlace } from '../elements-order'
import { countFrom, originOf } from '../origin'
import type { Selection } from '../registry'

/** Copies elements into one mesh of their own, where they now stand and in their own colours. Later changes don't reach it. */
export function snapshot(elements: Selection, name: string): { mesh: ElementMesh; box: Box3 } {
  const position: number[] = []
  const colours: number[] = []
  const marks: number[] = []
  const ranges: number[] = []
  const boxes: number[] = []
  const glass: number[] = []

  for (const [mesh, ordinals] of elements) {
    const { geometry, ids, corners, glass: translucent } = mesh.source
    const index = (geometry.index as BufferAttribute).array
    const colour = bytesOf(geometry.attributes.colour as BufferAttribute)
    const element = (geometry.attributes.element as BufferAttribute).array
    for (const ordinal of ordinals) {
      const start = colours.length
      mesh.eachCorner(ordinal, ({ x, y, z }) => position.push(x, y, z))
      const [first, end] = corners(ordinal)
      for (let corner = first; corner < end; corner++) {
        const vertex = index[corner] as number
        colours.push(colour[vertex] as number)
        marks.push(((element[vertex] as number) & 0xff000000) | glass.length)
      }
      ranges.push(ids[ordinal] as number, start, colours.length)
      const { min, max } = mesh.box(ordinal)
      boxes.push(...min, ...max)
      glass.push(translucent[ordinal] as number)
    }
  }

  const origin = originOf(position)
  const places = countFrom(origin, boxes)
  const mesh = new ElementMesh(
    name,
    createEntry({
      origin,
      position: countFrom(origin, position),
      index: Uint32Array.from(colours.keys()),
      colour: new Uint8Array(Uint32Array.from(colours).buffer),
      element: Uint32Array.from(marks),
      corners: Uint32Array.from(ranges),
      vertices: Uint32Array.from(ranges),
      boxes: places,
      order: sortByPlace(places),
      glass: Uint8Array.from(glass)
    })
  )
  return { mesh, box: mesh.space.extent.clone().translate(mesh.source.origin) }
}

const bytesOf = ({ array }: BufferAttribute): Uint32Array => new Uint32Array(array.buffer, array.byteOffset, array.length / 4)
