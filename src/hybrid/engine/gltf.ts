import { Box3, type BufferGeometry, Loader, LoadingManager, Matrix4, Mesh, type Object3D, Vector3 } from 'three'
import { type GLTF, GLTFLoader } from 'three/addons/loaders/GLTFLoader.js'
import type { Engine } from './engine'
import type { Load } from './loader'
import { originOf } from './origin'
import { addressIn, fetchFile, splitAddress, unpack } from './package'
import type { Package } from './registry'
import { diagonal } from './rig'
import { createPlaster } from './shaders'
import { disposeObject } from './viewer'

/** Loads a glTF asset out of its archive. The entry bears the file's name, of whose extension only two letters count. */
export class KVLoader extends Loader<GLTF> {
  override load(
    address: string,
    onLoad: (asset: GLTF) => void,
    _onProgress?: (event: ProgressEvent) => void,
    onError?: (error: unknown) => void
  ): void {
    this.read(new URL(address, location.href).href).then(onLoad, onError)
  }

  private async read(address: string): Promise<GLTF> {
    const { folder } = splitAddress(address)
    const name = decodeURI(address.slice(folder.length, address.lastIndexOf('.') + 3))
    const asset = unpack(await fetchFile(address), [name])[name] as Uint8Array<ArrayBuffer>
    // An asset may name further files, but only beside itself.
    const manager = new LoadingManager()
    manager.setURLModifier(url => (/^(data|blob):/.test(url) ? url : addressIn(folder, url)))
    return new GLTFLoader(manager).parseAsync(asset.buffer, folder)
  }
}

/** Models of this kind are in units of 100 metres with y up. They carry no elements, and all look alike. */
function createGltfModel({ scene }: GLTF, name: string): Object3D {
  const material = createPlaster()
  const moved = new Map<BufferGeometry, Vector3>()
  scene.scale.setScalar(100000)
  scene.rotation.set(Math.PI / 2, Math.PI / 2, 0)
  scene.traverse(node => {
    node.name = name
    if (!(node instanceof Mesh)) return
    node.material = material
    node.geometry.computeVertexNormals()
    const origin = moved.get(node.geometry) ?? countFromNearby(node.geometry)
    moved.set(node.geometry, origin)
    node.updateMatrix()
    node.matrix.multiply(new Matrix4().makeTranslation(origin)).decompose(node.position, node.quaternion, node.scale)
    for (const child of node.children) child.position.sub(origin)
  })
  scene.updateMatrixWorld()
  return scene
}

/** Moves a geometry to where its coordinates are small, and tells from where. */
function countFromNearby(geometry: BufferGeometry): Vector3 {
  const origin = new Vector3(...originOf(geometry.attributes.position?.array ?? [], 1))
  geometry.translate(-origin.x, -origin.y, -origin.z)
  return origin
}

/** Builds a package of glTF models, one after the other. A scene that holds something keeps its box. */
export async function loadGltf({ models, rig, commands }: Engine, { tag, folder, signal, arrived }: Load, owner: Package): Promise<void> {
  for (const [number, { model }] of owner.entries.entries()) {
    const file = number ? model : (model.split('/')[0] as string)
    const asset = await new KVLoader().loadAsync(addressIn(folder, `zb/${file}`))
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
