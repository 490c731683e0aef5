import { Matrix4, Vector3 } from 'three'
import { createCopies } from './elements-copies'
import { createEntry } from './elements-entry'
import { merge, type Piece } from './elements-merge'
import { ElementMesh, type ElementSource } from './elements-mesh'
import type { Template } from './package'
import type { Package } from './registry'
import type { Images } from './shaders'

/** Up to this number, each template gets its own mesh. With thousands of meshes, the draw calls take longer than the triangles. */
const FEW = 100
/** The maximum number of triangle corners in merged instances, at some 20 bytes each. */
const MOST = 4_000_000

/** A template with its instances, and the range of its triangles. */
interface Shape extends Template {
  /** Number of the mesh for its instances. */
  number: number
  source: ElementSource
  ordinal: number
  images?: Images
  /** Number of triangle corners in all instances. */
  corners: number
}

/**
 * Creates the meshes for a package's instances, with their numbers: one mesh for each template. If there are very many, the small ones are
 * merged.
 */
export function createCopyMeshes(owner: Package, images: (Images | undefined)[]): [number, ElementMesh][] {
  const { tag, entries, templates } = owner
  const shapes = findShapes(owner, images)
  const small = smallOf(shapes)
  const single = shapes
    .filter(shape => !small.has(shape))
    .map(({ number, id, copies, source, ordinal, images }): [number, ElementMesh] => [
      number,
      new ElementMesh(`${tag}_${id}`, createCopies(copies, source, ordinal), images)
    ])

  const looks = new Set([...small].map(shape => shape.images))
  const merged = [...looks].map((images, n): [number, ElementMesh] => {
    const pieces = [...small].filter(shape => shape.images === images).map(pieceOf)
    const source = { ...createEntry(merge(pieces, !!images)), copies: true }
    return [entries.length + templates.length + n, new ElementMesh(`${tag}_copies`, source, images)]
  })
  return [...single, ...merged]
}

function smallOf(shapes: Shape[]): Set<Shape> {
  const small = new Set<Shape>()
  if (shapes.length <= FEW) return small
  let corners = 0
  for (const shape of [...shapes].sort((a, b) => a.corners - b.corners)) {
    corners += shape.corners
    if (corners > MOST) break
    small.add(shape)
  }
  return small
}

const pieceOf = ({ source, ordinal, copies }: Shape): Piece => ({
  source,
  ordinal,
  copies: copies.map(({ id, offset }) => ({ id, place: new Matrix4().makeTranslation(new Vector3(...offset).add(source.origin)) }))
})

/** Finds the template elements. They are in the entries whose name contains the package's name followed by "S". */
function findShapes({ entries, templates, meshes, stem }: Package, images: (Images | undefined)[]): Shape[] {
  const wanted = new Set(templates.map(({ id }) => id))
  const places = new Map<number, Pick<Shape, 'source' | 'ordinal' | 'images'>>()
  for (const [entry, { model }] of entries.entries()) {
    const source = model.includes(`${stem}S`) ? meshes[entry]?.source : undefined
    source?.ids.forEach((id, ordinal) => {
      if (wanted.has(id) && !places.has(id)) places.set(id, { source, ordinal, images: images[entry] })
    })
  }
  return templates.flatMap(({ id, copies }, n) => {
    const place = places.get(id)
    if (!place) return []
    const [first, end] = place.source.corners(place.ordinal)
    return [{ ...place, id, copies, number: entries.length + n, corners: (end - first) * copies.length }]
  })
}
