import { Box3, type BufferAttribute } from 'three'
import { createEntry } from '../elements-entry'
import { ElementMesh } from '../elements-mesh'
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
      mesh.triangles(ordinal, position)
      const [first, end] = corners(ordinal)
      for (let corner = first; corner < end; corner++) {
        const vertex = index[corner] as number
        colours.push(colour[vertex] as number)
        marks.push(((element[vertex] as number) & 0xff000000) | glass.length)
      }
      ranges.push(ids[ordinal] as number, start, colours.length)
      const { min, max } = mesh.box(ordinal).applyMatrix4(mesh.node.matrixWorld)
      boxes.push(...min, ...max)
      glass.push(translucent[ordinal] as number)
    }
  }

  const mesh = new ElementMesh(
    name,
    createEntry({
      position: new Float32Array(position),
      index: Uint32Array.from(colours.keys()),
      colour: new Uint8Array(Uint32Array.from(colours).buffer),
      element: Uint32Array.from(marks),
      corners: Uint32Array.from(ranges),
      vertices: Uint32Array.from(ranges),
      boxes: new Float32Array(boxes),
      glass: Uint8Array.from(glass)
    })
  )
  return { mesh, box: mesh.node.geometry.boundingBox ?? new Box3() }
}

const bytesOf = ({ array }: BufferAttribute): Uint32Array => new Uint32Array(array.buffer, array.byteOffset, array.length / 4)
