import type { Box3 } from 'three'
import { createEntry } from '../elements-entry'
import { merge } from '../elements-merge'
import { ElementMesh } from '../elements-mesh'
import type { Selection } from '../registry'

/** Copies elements into a new mesh, at their current positions and in their own colours. Later changes don't affect the copy. */
export function snapshot(elements: Selection, name: string): { mesh: ElementMesh; box: Box3 } {
  const pieces = [...elements].flatMap(([mesh, ordinals]) =>
    Array.from(ordinals, ordinal => ({ source: mesh.source, ordinal, copies: [{ id: ordinal, place: mesh.placeOf(ordinal) }] }))
  )
  const mesh = new ElementMesh(name, createEntry(merge(pieces)))
  return { mesh, box: mesh.space.extent.clone().translate(mesh.source.origin) }
}
