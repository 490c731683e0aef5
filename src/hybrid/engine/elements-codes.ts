import { type Box3, BufferGeometry, type Frustum, type Material, Mesh } from 'three'
import type { ElementMesh } from './elements-mesh'

/** Copies a mesh with another material, for another scene. The copy shares the geometry and the world matrix. */
export function shadow(mesh: Mesh, material: Material | Material[]): Mesh {
  const copy = new Mesh(mesh.geometry, material)
  copy.matrixWorld = mesh.matrixWorld
  copy.matrixAutoUpdate = copy.matrixWorldAutoUpdate = false
  return copy
}

/** Creates the picking mesh, which is rendered with the elements' codes as colours. */
export function createCodes({ node, source, shading }: Pick<ElementMesh, 'node' | 'source' | 'shading'>): Mesh {
  const codes = shadow(node, [shading.codes])
  codes.frustumCulled = false
  if (!source.offset) codes.geometry = sameArrays(source.geometry)
  return codes
}

/** Returns a geometry that shares its arrays but has its own draw groups. */
function sameArrays({ index, attributes }: BufferGeometry): BufferGeometry {
  const same = new BufferGeometry()
  same.index = index
  same.attributes = attributes
  return same
}

/**
 * Limits the picking mesh to elements that may be visible within a frustum, in the mesh's coordinates. Mesh instances are rendered all or
 * not at all.
 */
export function narrow({ node, codes, source, space }: ElementMesh, frustum: Frustum): void {
  const shows = (box: Box3): boolean => frustum.intersectsBox(box)
  codes.visible = node.visible && shows(space.extent)
  if (!codes.visible || source.offset) return
  const near: number[] = []
  space.search(shows, ordinal => near.push(ordinal))
  const { geometry } = codes
  geometry.clearGroups()
  for (const ordinal of Uint32Array.from(near).sort()) {
    const [first, end] = source.corners(ordinal)
    const last = geometry.groups.at(-1)
    if (last && last.start + last.count === first) last.count += end - first
    else geometry.addGroup(first, end - first, 0)
  }
}
