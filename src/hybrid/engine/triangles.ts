import { BufferAttribute, BufferGeometry, type Material, Mesh } from 'three'
import { countFrom, originOf } from './origin'

/** Creates a mesh of triangles from world coordinates, nine numbers for each. */
export function createTriangles<Look extends Material>(coordinates: ArrayLike<number>, material: Look): Mesh<BufferGeometry, Look> {
  const origin = originOf(coordinates)
  const geometry = new BufferGeometry().setAttribute('position', new BufferAttribute(countFrom(origin, coordinates), 3))
  const mesh = new Mesh(geometry, material)
  mesh.position.set(...origin)
  return mesh
}
