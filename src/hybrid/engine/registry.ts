import { EventDispatcher, Group, type Matrix4, Mesh, type Object3D, type Ray, Scene, type Vector3 } from 'three'
import { shadow } from './elements-codes'
import { ElementIndex } from './elements-index'
import type { ElementMesh } from './elements-mesh'
import type { Hit } from './elements-triangles'
import type { PackageList } from './package'
import { blank, shadeCode } from './shaders'

/** A loaded package. Its meshes are numbered: first one for each entry, then one for each template. Some numbers may be unused. */
export interface Package extends PackageList {
  tag: string
  /** File name without its extension. */
  stem: string
  meshes: (ElementMesh | undefined)[]
  /** The package's nodes under the root, with their original matrices. */
  nodes: Map<Object3D, Matrix4>
  /** The elements by ID. Created when the first element is searched for. */
  index?: ElementIndex
  /** The model rotates about the vertical axis through this point. `undefined` until the package is complete. */
  middle?: Vector3
  /** The placement by the user. */
  place?: Place
  /** Cleanup functions, which run when the package is removed. */
  undo: (() => void)[]
}

/** Translation in millimetres, and rotation about the vertical axis in radians. */
export type Place = [x: number, y: number, z: number, turn: number]

/** Element ordinals by mesh. */
export type Selection = Map<ElementMesh, Uint32Array>

/** Filters for what a ray can hit. */
export interface Passed {
  /** Whether a surface stops the ray. */
  counts?(hit: Hit): boolean
  /** Keys of elements that don't stop the ray, joined by "#". */
  through?: string
}

/** The loaded packages, and the search for elements by key. Emits events after a package was loaded or removed, or elements have moved. */
export class Registry extends EventDispatcher<{ loaded: object; moved: object; removed: object }> {
  /** In loading order. */
  readonly packages: Package[] = []
  /** The picking scene: a copy of every mesh, which is rendered in codes. */
  readonly codes = new Scene()

  constructor(private readonly root: Group) {
    super()
  }

  find = (tag: string): Package | undefined => this.packages.find(one => one.tag === tag)

  /** Returns all meshes with elements, or those of one model. */
  meshes = (tag?: string): ElementMesh[] =>
    this.packages.filter(one => tag === undefined || one.tag === tag).flatMap(one => one.meshes.filter(mesh => mesh !== undefined))

  add(list: PackageList, tag: string, stem: string): Package {
    const added = { ...list, tag, stem, meshes: [], nodes: new Map(), undo: [] }
    this.packages.push(added)
    return added
  }

  put(owner: Package, number: number, mesh: ElementMesh): void {
    owner.meshes[number] = mesh
    owner.index = undefined
    shadeCode(mesh.shading, this.packages.indexOf(owner), number)
    mesh.tag = owner.tag
    this.show(owner, mesh.node)
    this.codes.add(mesh.codes)
  }

  /** Adds a node of a package to the scene. */
  show(owner: Package, node: Object3D): void {
    this.root.add(node)
    node.updateMatrix()
    owner.nodes.set(node, node.matrix.clone())
  }

  /** Moves a package, relative to its original position. */
  place(owner: Package, by: Matrix4): void {
    for (const [node, rest] of owner.nodes) by.clone().multiply(rest).decompose(node.position, node.quaternion, node.scale)
    this.root.updateMatrixWorld()
    this.dispatchEvent({ type: 'moved' })
  }

  /** Removes a package. Later packages move up in the list, so their picking codes change. */
  remove(owner: Package): void {
    if (!this.packages.includes(owner)) return
    this.packages.splice(this.packages.indexOf(owner), 1)
    for (const mesh of owner.meshes) mesh?.dispose()
    for (const step of owner.undo) step()
    for (const [slot, { meshes }] of this.packages.entries()) {
      for (const [number, mesh] of meshes.entries()) if (mesh) shadeCode(mesh.shading, slot, number)
    }
    this.dispatchEvent({ type: 'removed' })
  }

  clear(): void {
    for (const owner of [...this.packages]) this.remove(owner)
  }

  /** Adds a node without elements to the picking scene, so that it occludes the elements behind it. Returns a function that removes it. */
  cover(node: Object3D): () => void {
    const cover = new Group()
    node.traverse(part => part instanceof Mesh && cover.add(shadow(part, blank)))
    this.codes.add(cover)
    return () => cover.removeFromParent()
  }

  /** Returns the elements with the given keys, or with `others` all except these. */
  select(keys: string, others = false): Selection {
    const wanted = parseKeys(keys)
    const found: Selection = new Map()
    for (const owner of this.packages) {
      const lists = [wanted.get(owner.tag), wanted.get('')].filter(ids => ids !== undefined)
      if (!others && !lists.length) continue
      const meshes = owner.meshes.filter(mesh => mesh !== undefined)
      owner.index ??= new ElementIndex(meshes.map(({ source }) => source.ids))
      const numbers = new Set<number>()
      for (const ids of lists) for (const id of ids) owner.index.find(id, numbers)
      const sorted = Uint32Array.from(numbers).sort()

      let first = 0
      let next = 0
      for (const mesh of meshes) {
        const { count } = mesh.table
        const from = next
        while ((sorted[next] as number) < first + count) next++
        const here = sorted.subarray(from, next).map(number => number - first)
        const ordinals = others ? except(count, here) : here
        if (ordinals.length) found.set(mesh, ordinals)
        first += count
      }
    }
    return found
  }

  /** Returns the first intersection of a ray with a visible element. */
  meet(ray: Ray, { counts, through = '' }: Passed = {}): Hit | undefined {
    this.root.updateMatrixWorld()
    const passed = new Set(through.split('#'))
    let nearest: Hit | undefined
    for (const mesh of this.meshes()) {
      const local = ray.clone().applyMatrix4(mesh.node.matrixWorld.clone().invert())
      const look = (ordinal: number): void => {
        if (!mesh.table.shows(ordinal) || passed.has(mesh.key(ordinal))) return
        const hit = mesh.meet(ordinal, ray, counts)
        if (hit && hit.distance < (nearest?.distance ?? Infinity)) nearest = hit
      }
      mesh.space.search(box => local.intersectsBox(box), look)
    }
    return nearest
  }
}

/** Returns all ordinals of a mesh except the given ones, which must be sorted. */
function except(count: number, ordinals: Uint32Array): Uint32Array {
  const rest = new Uint32Array(count - ordinals.length)
  let next = 0
  for (let ordinal = 0; ordinal < count; ordinal++) {
    if (ordinal === ordinals[next]) next++
    else rest[ordinal - next] = ordinal
  }
  return rest
}

/**
 * Parses keys, which are joined by "#": "tag0_125" is element 125 of the model "tag0", and "125" that element of every model. Returns the
 * IDs by tag; those without a tag are under ''.
 */
function parseKeys(text: string): Map<string, number[]> {
  const ids = new Map<string, number[]>()
  for (const key of text.split('#')) {
    const end = key.lastIndexOf('_')
    const id = Number(key.slice(end + 1) || Number.NaN)
    if (Number.isNaN(id)) continue
    const tag = key.slice(0, Math.max(end, 0))
    const known = ids.get(tag)
    if (known) known.push(id)
    else ids.set(tag, [id])
  }
  return ids
}
