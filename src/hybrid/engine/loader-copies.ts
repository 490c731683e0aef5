import { Matrix4, Vector3 } from 'three'
import { createCopies } from './elements-copies'
import { createEntry } from './elements-entry'
import { merge, type Piece } from './elements-merge'
import { ElementMesh, type ElementSource } from './elements-mesh'
import type { Template } from './package'
import type { Package } from './registry'
import type { Images } from './shaders'

/** So many templates can be drawn each for itself. With thousands, that takes longer than all their triangles. */
const FEW = 100
/** The most corners that merged copies may have: some 20 bytes each. */
const MOST = 4_000_000

/** A template with its copies, and where its triangles are. */
interface Shape extends Template {
  /** Of the mesh that its copies get. */
  number: number
  source: ElementSource
  ordinal: number
  images?: Images
  /** Of all copies together. */
  corners: number
}

/** The meshes of a package's copies, with their numbers: one for each template, but of very many the small ones are merged. */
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

/** Templates are in the entries whose name holds that of the package and an "S". */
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
