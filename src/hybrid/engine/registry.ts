import { Group, type Matrix4, Mesh, type Object3D, type Ray, Scene, type Vector3 } from 'three'
import { shadow } from './elements-codes'
import { ElementIndex } from './elements-index'
import type { ElementMesh } from './elements-mesh'
import type { Hit } from './elements-triangles'
import type { PackageList } from './package'
import { blank, shadeCode } from './shaders'

/** A loaded package. Its meshes are numbered: first one for each entry, then one for each template. Some places may be empty. */
export interface Package extends PackageList {
  tag: string
  /** Name of its file. */
  stem: string
  meshes: (ElementMesh | undefined)[]
  /** All that it has under the root, each with the place that its files give it. */
  nodes: Map<Object3D, Matrix4>
  /** Its elements by id, once somebody has asked for one. */
  index?: ElementIndex
  /** Around the vertical through this point the model turns; none until it is complete. */
  middle?: Vector3
  /** Where the user has put it. */
  place?: Place
  /** Whoever adds something that belongs to the package says here how it goes again. */
  undo: (() => void)[]
}

/** Millimetres along the axes, and radians about the vertical. */
export type Place = [x: number, y: number, z: number, turn: number]

/** Elements by the mesh that holds them. */
export type Selection = Map<ElementMesh, Uint32Array>

/** What a ray passes by on its way. */
export interface Passed {
  /** Tells the surfaces that stop it from those that don't. */
  counts?(hit: Hit): boolean
  /** Elements that don't, joined by "#". */
  through?: string
}

/** Knows what is loaded, and finds elements by key. */
export class Registry {
  /** In the order of loading. */
  readonly packages: Package[] = []
  /** Every mesh again, drawn in codes: what a pick looks at. */
  readonly codes = new Scene()

  constructor(private readonly root: Group) {}

  find = (tag: string): Package | undefined => this.packages.find(one => one.tag === tag)

  /** All meshes with elements, or those of one model. */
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

  /** Adds what belongs to a package under the root. */
  show(owner: Package, node: Object3D): void {
    this.root.add(node)
    node.updateMatrix()
    owner.nodes.set(node, node.matrix.clone())
  }

  /** Moves a package away from where its files put it. */
  place(owner: Package, by: Matrix4): void {
    for (const [node, rest] of owner.nodes) by.clone().multiply(rest).decompose(node.position, node.quaternion, node.scale)
    this.root.updateMatrixWorld()
  }

  /** Later packages move up, and their codes with them. */
  remove(owner: Package): void {
    if (!this.packages.includes(owner)) return
    this.packages.splice(this.packages.indexOf(owner), 1)
    for (const mesh of owner.meshes) mesh?.dispose()
    for (const step of owner.undo) step()
    for (const [slot, { meshes }] of this.packages.entries()) {
      for (const [number, mesh] of meshes.entries()) if (mesh) shadeCode(mesh.shading, slot, number)
    }
  }

  clear(): void {
    for (const owner of [...this.packages]) this.remove(owner)
  }

  /** Hides from picks what lies behind a node that has no elements. Answers what takes the cover away. */
  cover(node: Object3D): () => void {
    const cover = new Group()
    node.traverse(part => part instanceof Mesh && cover.add(shadow(part, blank)))
    this.codes.add(cover)
    return () => cover.removeFromParent()
  }

  /** Finds the elements that a text of keys names, or all others. */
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

  /** Where a ray first meets an element that can be seen. */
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

/** The ordinals of a mesh but for some, which come sorted. */
function except(count: number, ordinals: Uint32Array): Uint32Array {
  const rest = new Uint32Array(count - ordinals.length)
  let next = 0
  for (let ordinal = 0; ordinal < count; ordinal++) {
    if (ordinal === ordinals[next]) next++
    else rest[ordinal - next] = ordinal
  }
  return rest
}

/** Keys are joined by "#". "tag0_125" is element 125 of the model "tag0", a bare "125" the one of every model. Ids by tag; '' for bare ones. */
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
