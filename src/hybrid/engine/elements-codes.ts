import { type Box3, BufferGeometry, type Frustum, type Material, Mesh } from 'three'
import type { ElementMesh } from './elements-mesh'

/** The triangles of a mesh again in other colours, for another scene. They stand wherever the mesh stands. */
export function shadow(mesh: Mesh, material: Material | Material[]): Mesh {
  const copy = new Mesh(mesh.geometry, material)
  copy.matrixWorld = mesh.matrixWorld
  copy.matrixAutoUpdate = copy.matrixWorldAutoUpdate = false
  return copy
}

/** The material with which a pick draws a mesh: its elements in codes. */
export function createCodes({ node, source, shading }: Pick<ElementMesh, 'node' | 'source' | 'shading'>): Mesh {
  const codes = shadow(node, [shading.codes])
  codes.frustumCulled = false
  if (!source.offset) codes.geometry = sameArrays(source.geometry)
  return codes
}

/** A geometry of which other stretches can be drawn. */
function sameArrays({ index, attributes }: BufferGeometry): BufferGeometry {
  const same = new BufferGeometry()
  same.index = index
  same.attributes = attributes
  return same
}

/** Draws codes only for what may show within a frustum, given in the coordinates of the mesh. Copies come all or none. */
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
