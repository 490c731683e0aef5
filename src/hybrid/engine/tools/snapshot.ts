import { createEntry } from '../elements-entry'
import { merge } from '../elements-merge'
import { ElementMesh } from '../elements-mesh'

/** Copies elements into a new mesh, at their current positions and in their own colours. Later changes don't affect the copy. */
export function snapshot(elements: [ElementMesh, Uint32Array][]): ElementMesh {
  const pieces = elements.flatMap(([mesh, ordinals]) =>
    Array.from(ordinals, ordinal => ({ source: mesh.source, ordinal, copies: [{ id: ordinal, place: mesh.placeOf(ordinal) }] }))
  )
  return new ElementMesh('', createEntry(merge(pieces)))
}
