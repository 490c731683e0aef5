import {
  Box3,
  BufferAttribute,
  BufferGeometry,
  DefaultLoadingManager,
  Group,
  InstancedMesh,
  Line,
  type LineBasicMaterial,
  Loader,
  LoadingManager,
  Matrix4,
  Mesh,
  type Object3D,
  Points,
  type PointsMaterial,
  SkinnedMesh,
  Vector3
} from 'three'
import { type GLTF, GLTFLoader, type GLTFLoaderPlugin, type GLTFParser } from 'three/addons/loaders/GLTFLoader.js'
import { unpack } from './archive'
import type { Engine } from './engine'
import { addDecoders } from './gltf-decoders'
import type { Load } from './loader'
import { countFrom, originOf } from './origin'
import { addressIn, decodePath, fetchFile, splitAddress } from './package'
import type { Package } from './registry'
import { diagonal } from './rig'
import { createPlaster } from './shaders'
import { disposeObject } from './viewer'

/** Textures are never displayed, and some need a decoder. */
function skipTextures(parser: GLTFParser): GLTFLoaderPlugin {
  parser.assignTexture = async () => null
  return { name: 'skipTextures' }
}

/** Loads a glTF asset from its archive. The entry is named like the file, with only the first two letters of its extension. */
export class KVLoader extends Loader<GLTF> {
  /** Aborting the signal ends the download. */
  constructor(private readonly signal?: AbortSignal) {
    super()
  }

  override load(
    address: string,
    onLoad: (asset: GLTF) => void,
    _onProgress?: (event: ProgressEvent) => void,
    onError?: (error: unknown) => void
  ): void {
    this.read(new URL(address, location.href).href).then(onLoad, onError)
  }

  private async read(address: string): Promise<GLTF> {
    const { folder, file } = splitAddress(address)
    const name = file.slice(0, file.lastIndexOf('.') + 3)
    const asset = (await unpack(await fetchFile(address, this.signal), [name]))[name] as Uint8Array<ArrayBuffer>
    // An asset may refer to other files, but only within its own folder.
    const manager = new LoadingManager()
    manager.setURLModifier(url => (/^(data|blob):/.test(url) ? url : DefaultLoadingManager.resolveURL(addressIn(folder, decodePath(url)))))
    this.signal?.addEventListener('abort', () => manager.abort())
    const loader = new GLTFLoader(manager).register(skipTextures)
    const release = await addDecoders(loader, asset)
    return loader.parseAsync(asset.buffer, '').finally(release)
  }
}

/**
 * Converts an asset, in units of 100 metres with y up, to a scene node. Its meshes have no elements and share one material. Each mesh gets
 * its own geometry, because the meshes of an asset may share buffers and contain integers. Skinned meshes keep the pose in which they were
 * saved. Lines and points keep their own materials.
 */
export function createGltfModel({ scene }: GLTF, name: string): Object3D {
  const model = new Group()
  model.name = name
  model.scale.setScalar(100000)
  model.rotation.set(Math.PI / 2, Math.PI / 2, 0)
  const material = createPlaster()
  const converted = new Map<BufferGeometry, Triangles>()
  scene.updateMatrixWorld()
  const add = (node: Object3D, place: Matrix4): void => {
    node.name = name
    node.matrixAutoUpdate = false
    node.matrix.copy(place)
    model.add(node)
  }
  scene.traverse(source => {
    if (source instanceof Line || source instanceof Points) {
      darken(source.material)
      return add(source.clone(false), source.matrixWorld)
    }
    if (!(source instanceof Mesh)) return
    const isPosed = source instanceof SkinnedMesh || !!source.morphTargetInfluences
    const triangles = (!isPosed && converted.get(source.geometry)) || trianglesOf(source)
    if (!isPosed) converted.set(source.geometry, triangles)
    for (const place of placesOf(source)) add(new Mesh(triangles.geometry, material), place.multiply(triangles.origin))
  })
  model.updateMatrixWorld()
  return model
}

/** Lines and points without a colour of their own are white, which can't be seen on a light page. */
function darken({ color, vertexColors }: LineBasicMaterial | PointsMaterial): void {
  if (!vertexColors && color.getHex() === 0xffffff) color.set(0x808080)
}

/** Returns the matrix of each instance, or that of a plain mesh. */
function placesOf(source: Mesh): Matrix4[] {
  if (!(source instanceof InstancedMesh)) return [source.matrixWorld.clone()]
  return Array.from({ length: source.count }, (_, n) => {
    const place = new Matrix4()
    source.getMatrixAt(n, place)
    return place.premultiply(source.matrixWorld)
  })
}

interface Triangles {
  geometry: BufferGeometry
  /** The transformation from the geometry to the source mesh. The geometry's own coordinates are small, and so keep their precision. */
  origin: Matrix4
}

/** Copies the triangles of a mesh with only the vertices that they use, because the meshes of an asset often share one long list. */
function trianglesOf(source: Mesh): Triangles {
  const { index, attributes } = source.geometry
  const vertices = attributes.position?.count ?? 0
  const corners = new Uint32Array(index?.count ?? vertices)
  /** The new index of each copied vertex, starting at 1. */
  const numbers = new Uint32Array(vertices)
  const points: number[] = []
  const point = new Vector3()
  for (let corner = 0; corner < corners.length; corner++) {
    const vertex = index ? index.getX(corner) : corner
    if (!numbers[vertex]) {
      points.push(...source.getVertexPosition(vertex, point))
      numbers[vertex] = points.length / 3
    }
    corners[corner] = (numbers[vertex] as number) - 1
  }
  const origin = originOf(points, 1)
  const geometry = new BufferGeometry()
  geometry.setAttribute('position', new BufferAttribute(countFrom(origin, points), 3))
  geometry.setIndex(new BufferAttribute(corners, 1))
  geometry.computeVertexNormals()
  return { geometry, origin: new Matrix4().makeTranslation(...origin) }
}

/** Loads the glTF models of a package sequentially. If the scene isn't empty, its bounding box doesn't change. */
export async function loadGltf({ models, rig, commands }: Engine, { tag, folder, signal, arrived }: Load, owner: Package): Promise<void> {
  for (const [number, { model }] of owner.entries.entries()) {
    const file = number ? model : (model.split('/')[0] as string)
    const asset = await new KVLoader(signal).loadAsync(addressIn(folder, `zb/${file}`))
    signal.throwIfAborted()
    const node = createGltfModel(asset, `KV_${tag}`)
    models.show(owner, node)
    const uncover = models.cover(node)
    owner.undo.push(() => {
      uncover()
      disposeObject(node)
    })
    commands.OnLoadModelProcess((number + 1) / owner.entries.length, tag)
    arrived(number, diagonal(rig.box) ? null : new Box3().setFromObject(node))
    if (!number) commands.ResetViewPort()
  }
}
