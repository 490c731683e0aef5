/*
 * Builds small binary glTF files in memory and checks what `createGltfModel` makes of them.
 * Triangle meshes are parsed twice: one scene supplies the expected corners and face normals, the
 * other goes through the conversion, and both are compared corner by corner in the same order.
 * Lines and points are checked by type, bounding box and colour instead. The accessors in a file
 * are numbered by the order of the arrays given to `packGlb`, so the arrays must follow the
 * numbers in the JSON.
 */
import { Box3, Matrix4, type Mesh, type Object3D, Quaternion, Vector3 } from 'three'
import { GLTFLoader } from 'three/addons/loaders/GLTFLoader.js'
import { expect, test } from 'vitest'
import { createGltfModel } from './gltf'

const FLOAT = 5126
const USHORT = 5123

/** Creates a binary glTF file. Each accessor has its own buffer view. */
function packGlb(asset: object, arrays: { data: Float32Array | Uint16Array; type: string; normalized?: boolean }[]): ArrayBuffer {
  let length = 0
  const bufferViews = arrays.map(({ data }) => {
    const view = { buffer: 0, byteOffset: length, byteLength: data.byteLength }
    // Rounds up to a multiple of 4, so that the next view is aligned: the wall's 6 bytes take up
    // 8, while its `byteLength` stays 6.
    length += Math.ceil(data.byteLength / 4) * 4
    return view
  })
  const sizes: Record<string, number> = { SCALAR: 1, VEC3: 3, VEC4: 4, MAT4: 16 }
  const accessors = arrays.map(({ data, type, normalized }, bufferView) => {
    const edge = (of: typeof Math.min, axis: number) => of(...data.filter((_, n) => n % 3 === axis))
    const componentType = data instanceof Float32Array ? FLOAT : USHORT
    // glTF requires the bounds for positions. For other types this is `false`, which spreads to
    // nothing.
    const range = type === 'VEC3' && { min: [0, 1, 2].map(axis => edge(Math.min, axis)), max: [0, 1, 2].map(axis => edge(Math.max, axis)) }
    return { bufferView, componentType, count: data.length / (sizes[type] ?? 1), type, normalized, ...range }
  })
  const json = new TextEncoder().encode(
    JSON.stringify({ asset: { version: '2.0' }, scene: 0, bufferViews, accessors, buffers: [{ byteLength: length }], ...asset })
  )
  // The file header takes 12 bytes and the head of the JSON chunk 8. The padding keeps `start` a
  // multiple of 4, without which the `Uint32Array` at `start` below would throw.
  const start = 20 + Math.ceil(json.length / 4) * 4
  const file = new Uint8Array(start + 8 + length)
  // The JSON chunk must be padded with spaces; zeros would make the text invalid.
  file.fill(32, 20, start)
  file.set(json, 20)
  for (const [n, { data }] of arrays.entries()) {
    // Copies the whole buffer behind the array, so each array must own its buffer and not be a
    // part of a larger one.
    file.set(new Uint8Array(data.buffer), start + 8 + (bufferViews[n]?.byteOffset ?? 0))
  }
  // Signature, version and total length, then the length and type of the JSON chunk. The length
  // includes the padding.
  new Uint32Array(file.buffer, 0, 5).set([0x46546c67, 2, file.length, start - 20, 0x4e4f534a])
  new Uint32Array(file.buffer, start, 2).set([length, 0x004e4942])
  return file.buffer
}

/** A floor and a wall that share a list of vertices. Three of the five vertices belong to only one of them. */
const corners = [0, 0, 0, 1, 0, 0, 1, 0, 1, 0, 0, 1, 1, 1, 0]
/**
 * The floor faces up along y and the wall along z. They share vertices 0 and 1, so a single normal
 * for each shared vertex can't be right for both.
 */
const floor = new Uint16Array([0, 2, 1, 0, 3, 2])
const wall = new Uint16Array([0, 1, 4])
const moved = (by: number) => new Float32Array(corners.map(value => value * 0.25 + by))
const faces = [
  { data: floor, type: 'SCALAR' },
  { data: wall, type: 'SCALAR' }
]
const primitives = [1, 2].map(indices => ({ attributes: { POSITION: 0 }, indices }))
const plain = (node: object) => ({ scenes: [{ nodes: [0] }], nodes: [{ mesh: 0, ...node }], meshes: [{ primitives }] })

/**
 * The joint is 2 higher than its bind position, so the mesh must appear 2 higher, and the 7s of
 * its own node must have no effect.
 */
const skin = {
  scenes: [{ nodes: [0, 1] }],
  nodes: [{ mesh: 0, skin: 0, translation: [7, 7, 7] }, { translation: [0, 2, 0] }],
  meshes: [{ primitives: primitives.map(one => ({ ...one, attributes: { POSITION: 0, JOINTS_0: 3, WEIGHTS_0: 4 } })) }],
  skins: [{ joints: [1], inverseBindMatrices: 5 }]
}
/**
 * Accessors 3 to 5: all five vertices follow the first joint with full weight, and the bind matrix
 * is the identity.
 */
const joints = [
  { data: new Uint16Array(20), type: 'VEC4' },
  { data: new Float32Array(20).map((_, n) => (n % 4 ? 0 : 1)), type: 'VEC4' },
  { data: new Float32Array(new Matrix4().elements), type: 'MAT4' }
]

interface Corner {
  at: Vector3
  normal: Vector3
}
/** Returns the corners of all triangles in world coordinates, with the normals of their vertices or, without `ownNormals`, of their triangles. */
function cornersOf(root: Object3D, ownNormals: boolean): Corner[] {
  const found: Corner[] = []
  root.updateMatrixWorld()
  root.traverse(node => {
    const mesh = node as Mesh
    if (!mesh.isMesh) return
    // Normals need the inverse transpose, because a stretch would tilt them otherwise. It also
    // keeps them on the outer side of a mirrored mesh, where a cross product of the world corners
    // would point the other way.
    const turn = new Matrix4().copy(mesh.matrixWorld).invert().transpose()
    const index = mesh.geometry.index
    for (let first = 0; first < (index?.count ?? 0); first += 3) {
      const vertices = [0, 1, 2].map(n => index?.getX(first + n) ?? 0)
      // Includes the effect of a skin, which the raw position attribute lacks.
      const local = vertices.map(vertex => mesh.getVertexPosition(vertex, new Vector3()))
      const [a, b, c] = local as [Vector3, Vector3, Vector3]
      const face = b.clone().sub(a).cross(c.clone().sub(a))
      for (const [n, vertex] of vertices.entries()) {
        const normal = ownNormals ? new Vector3().fromBufferAttribute(mesh.geometry.attributes.normal as never, vertex) : face.clone()
        found.push({ at: (local[n] as Vector3).clone().applyMatrix4(mesh.matrixWorld), normal: normal.transformDirection(turn) })
      }
    }
  })
  return found
}

test.each([
  ['two materials that share a list of vertices', packGlb(plain({}), [{ data: moved(0), type: 'VEC3' }, ...faces])],
  ['the same far from the origin', packGlb(plain({}), [{ data: moved(300), type: 'VEC3' }, ...faces])],
  [
    'coordinates in 16 bits',
    packGlb(
      { ...plain({ scale: [0.13, 0.13, 0.13] }), extensionsRequired: ['KHR_mesh_quantization'], extensionsUsed: ['KHR_mesh_quantization'] },
      [{ data: new Uint16Array(corners.map(value => value * 65535)), type: 'VEC3', normalized: true }, ...faces]
    )
  ],
  [
    'a mirrored, stretched mesh with another below it',
    packGlb(
      {
        ...plain({}),
        nodes: [
          { mesh: 0, scale: [-1, 2, 1], translation: [3, 0, 0], children: [1] },
          { mesh: 0, rotation: new Quaternion().setFromAxisAngle(new Vector3(0, 1, 0), 1).toArray(), translation: [0, 5, 0] }
        ]
      },
      [{ data: moved(2), type: 'VEC3' }, ...faces]
    )
  ],
  ['a skinned mesh, which ignores the position of its own node', packGlb(skin, [{ data: moved(2), type: 'VEC3' }, ...faces, ...joints])]
])('renders %s at the standard position, with correct normals', async (_, file) => {
  const { scene } = await new GLTFLoader().parseAsync(file, '')
  const wanted = cornersOf(scene, false)
  // A second parse, so that nothing the conversion does to its input can affect the expected
  // corners.
  const model = createGltfModel(await new GLTFLoader().parseAsync(file, ''), 'KV_tag0')
  const drawn = cornersOf(model, true)

  expect(drawn.length).toBe(wanted.length)
  // One floor and wall have 9 corners. Without this check, two empty lists would pass.
  expect(drawn.length).toBeGreaterThan(8)
  for (const [n, { at, normal }] of wanted.entries()) {
    // The file is in units of 100 metres with y up.
    const here = ({ x, y, z }: Vector3, scale: number) => new Vector3(z, x, y).multiplyScalar(scale)
    // The tolerance is 5 mm, on triangles with sides of metres. Far from the origin, coordinates
    // reach 30,025,000, where single precision has steps of 2.
    expect(drawn[n]?.at.distanceTo(here(at, 100000))).toBeLessThan(5)
    // Four digits allow an angle of about half a degree, so a normal averaged between floor and
    // wall fails.
    expect(drawn[n]?.normal.dot(here(normal, 1))).toBeCloseTo(1, 4)
  }
})

test('lines and points keep their places and colours, and are never white on white', async () => {
  // Points with and without a material, then lines with and without. JSON drops the undefined
  // material, so odd positions have none.
  const primitives = [0, 1].flatMap(mode => [0, undefined].map(material => ({ attributes: { POSITION: 0 }, mode, material })))
  const materials = [{ pbrMetallicRoughness: { baseColorFactor: [1, 0, 0, 1] } }]
  const file = packGlb({ ...plain({ translation: [1, 0, 0] }), meshes: [{ primitives }], materials }, [{ data: moved(0), type: 'VEC3' }])
  const { children } = createGltfModel(await new GLTFLoader().parseAsync(file, ''), 'KV_tag0')
  expect(children.map(({ type }) => type)).toEqual(['Points', 'Points', 'LineSegments', 'LineSegments'])
  for (const [n, child] of (children as Mesh[]).entries()) {
    const { min, max } = new Box3().setFromObject(child)
    // The node's shift of 1 along x becomes 100000 along y, and the size of 0.25 becomes 25000.
    expect([...min.toArray(), ...max.toArray()]).toEqual([0, 100000, 0, 25000, 125000, 25000].map(at => expect.closeTo(at, 0)))
    // The default material of glTF is white, so children without a material must get a medium
    // grey, while the others stay red.
    expect(child.material).toMatchObject({ color: n % 2 ? { r: expect.closeTo(0.5, 1) } : { r: 1, g: 0, b: 0 } })
  }
})
