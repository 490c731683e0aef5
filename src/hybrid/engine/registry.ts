import { Group, type Matrix4, Mesh, type Object3D, Scene, Vector3 } from 'three'
import { type ElementMesh, shadow } from './elements-mesh'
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
  /** Around the vertical through this point the model turns. */
  middle: Vector3
  /** Whoever adds something that belongs to the package says here how it goes again. */
  undo: (() => void)[]
}

/** Elements by the mesh that holds them. */
export type Selection = Map<ElementMesh, number[]>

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
    const added = { ...list, tag, stem, meshes: [], nodes: new Map(), middle: new Vector3(), undo: [] }
    this.packages.push(added)
    return added
  }

  put(owner: Package, number: number, mesh: ElementMesh): void {
    owner.meshes[number] = mesh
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
    const bare = wanted.get('')
    const found: Selection = new Map()
    for (const { tag, meshes } of this.packages) {
      const tagged = wanted.get(tag)
      if (!others && !bare && !tagged) continue
      for (const mesh of meshes) {
        if (!mesh) continue
        const ordinals: number[] = []
        mesh.source.ids.forEach((id, ordinal) => {
          if ((tagged?.has(id) || bare?.has(id) || false) !== others) ordinals.push(ordinal)
        })
        if (ordinals.length) found.set(mesh, ordinals)
      }
    }
    return found
  }
}

/** Keys are joined by "#". "tag0_125" is element 125 of the model "tag0", a bare "125" the one of every model. Ids by tag; '' for bare ones. */
function parseKeys(text: string): Map<string, Set<number>> {
  const ids = new Map<string, Set<number>>()
  for (const key of text.split('#')) {
    const end = key.lastIndexOf('_')
    const id = Number(key.slice(end + 1) || Number.NaN)
    if (Number.isNaN(id)) continue
    const tag = key.slice(0, Math.max(end, 0))
    const known = ids.get(tag)
    if (known) known.add(id)
    else ids.set(tag, new Set([id]))
  }
  return ids
}
