import { Box3, type BufferAttribute, BufferGeometry, type Frustum, type Material, Mesh, Sphere, Vector3 } from 'three'
import { ElementTable } from './elements'
import { createShading, type Images, materialsOf, type Shading, shadeMoved } from './shaders'

/** What tells the two kinds of mesh apart: many elements merged into one, and many copies of one template. */
export interface ElementSource {
  geometry: BufferGeometry
  /** By ordinal, as everything here. */
  ids: Uint32Array
  /** Smallest x, y, z, largest x, y, z, where the file puts the element. */
  boxes: Float32Array
  glass: Uint8Array
  /** The element's triangle corners, as a stretch of the geometry's index. */
  corners(ordinal: number): [first: number, end: number]
  /** How far a copy stands from its template. */
  offset?(ordinal: number): ArrayLike<number>
  /** The element's own colour; `change` gets what it is and answers what it shall be. */
  colour(ordinal: number): number
  recolour(ordinal: number, change: (colour: number) => number): void
  /** Whether the element's own colour lets something through. */
  translucent(ordinal: number): boolean
  /** Brings back the colour that the package gives the element. */
  restore(ordinal: number): void
  /** The element that a pick's code, three bytes, stands for. */
  decode(code: number): number
}

/** A mesh whose elements can be picked, coloured, hidden and moved one by one. */
export class ElementMesh {
  /** Its model's name in the keys of its elements. */
  tag = ''
  readonly table: ElementTable
  readonly shading: Shading
  /** What is shown. */
  readonly node: Mesh<BufferGeometry, Material[]>
  /** The same triangles in codes, for picks. It stands wherever `node` stands. */
  readonly codes: Mesh

  constructor(
    name: string,
    readonly source: ElementSource,
    images?: Images
  ) {
    const { geometry, ids, glass } = source
    this.table = new ElementTable(ids.length, glass)
    this.shading = createShading(this.table, { copies: !!source.offset, images })
    geometry.addGroup(0, Infinity, 0)
    geometry.addGroup(0, Infinity, 1)
    this.node = new Mesh(geometry, [])
    this.node.name = name
    this.codes = shadow(this.node, [this.shading.codes])
    this.codes.frustumCulled = false
    if (!source.offset) this.codes.geometry = sameArrays(geometry)
    this.bound()
    this.refresh()
  }

  /** Shows what has been written into the table's lists. */
  refresh(): void {
    const { table, shading, node } = this
    table.commit()
    node.material = [
      ...(table.hasSolid && shading.solid ? [shading.solid] : []),
      ...(table.hasGlass || !shading.solid ? [shading.glass] : [])
    ]
  }

  /** Moves every element away from where its file puts it, three numbers each. */
  place(shifts: Float32Array | undefined): void {
    this.table.place(shifts)
    shadeMoved(this.shading, this.table)
    this.bound()
  }

  /** The camera passes over meshes that lie outside the picture, so it must know where this one reaches. */
  private bound(): void {
    const all = new Box3()
    const box = new Box3()
    for (let i = 0; i < this.table.count; i++) all.union(this.box(i, box))
    this.source.geometry.boundingBox = all
    this.source.geometry.boundingSphere = all.getBoundingSphere(new Sphere())
  }

  /** Draws codes only for what may show within a frustum, given in the coordinates of the mesh. Copies come all or none. */
  narrow(frustum: Frustum): void {
    const { boundingBox } = this.source.geometry
    this.codes.visible = this.node.visible && !!boundingBox && frustum.intersectsBox(boundingBox)
    if (!this.codes.visible || this.source.offset) return
    const { geometry } = this.codes
    geometry.clearGroups()
    const box = new Box3()
    for (let i = 0; i < this.table.count; i++) {
      if (!frustum.intersectsBox(this.box(i, box))) continue
      const [first, end] = this.source.corners(i)
      const last = geometry.groups.at(-1)
      if (last && last.start + last.count === first) last.count += end - first
      else geometry.addGroup(first, end - first, 0)
    }
  }

  key = (ordinal: number): string => `${this.tag}_${this.source.ids[ordinal]}`

  /** Middle of the element where its file puts it. */
  centre(ordinal: number): Vector3 {
    const { boxes } = this.source
    const middle = (axis: number): number => ((boxes[ordinal * 6 + axis] as number) + (boxes[ordinal * 6 + 3 + axis] as number)) / 2 || 0
    return new Vector3(middle(0), middle(1), middle(2))
  }

  recolour(ordinal: number, change: (colour: number) => number): void {
    this.source.recolour(ordinal, change)
    this.table.glass[ordinal] = Number(this.source.translucent(ordinal))
  }

  /** Takes back every `recolour`. */
  restore(ordinal: number): void {
    this.source.restore(ordinal)
    this.table.glass[ordinal] = Number(this.source.translucent(ordinal))
  }

  /** Where the element stands within the mesh now. */
  box(ordinal: number, target = new Box3()): Box3 {
    target.min.fromArray(this.source.boxes, ordinal * 6)
    target.max.fromArray(this.source.boxes, ordinal * 6 + 3)
    return target.translate(this.shift(ordinal))
  }

  /** Where the user has put the element in the world, however the view is exploded. */
  restingBox(ordinal: number): Box3 {
    const box = new Box3(
      new Vector3().fromArray(this.source.boxes, ordinal * 6),
      new Vector3().fromArray(this.source.boxes, ordinal * 6 + 3)
    )
    if (this.table.moves) box.translate(new Vector3().fromArray(this.table.moves, ordinal * 3))
    return box.applyMatrix4(this.node.matrixWorld)
  }

  private shift(ordinal: number): Vector3 {
    const places = this.table.places?.image.data as Float32Array | undefined
    return places ? shift.fromArray(places, ordinal * 4) : shift.set(0, 0, 0)
  }

  /** Adds the element's triangle corners to a list, in world coordinates. */
  triangles(ordinal: number, list: number[]): void {
    const { geometry, corners, offset } = this.source
    const { position } = geometry.attributes as { position: BufferAttribute }
    const index = (geometry.index as BufferAttribute).array
    const away = this.shift(ordinal).clone()
    if (offset) away.add(corner.fromArray(offset(ordinal)))
    const [first, end] = corners(ordinal)
    for (let i = first; i < end; i++) {
      corner
        .fromBufferAttribute(position, index[i] as number)
        .add(away)
        .applyMatrix4(this.node.matrixWorld)
      list.push(corner.x, corner.y, corner.z)
    }
  }

  dispose(): void {
    this.node.removeFromParent()
    this.codes.removeFromParent()
    this.table.dispose()
    for (const material of materialsOf(this.shading)) material.dispose()
    this.source.geometry.dispose()
    this.codes.geometry.dispose()
  }
}

/** The triangles of a mesh again in other colours, for another scene. They stand wherever the mesh stands. */
export function shadow(mesh: Mesh, material: Material | Material[]): Mesh {
  const copy = new Mesh(mesh.geometry, material)
  copy.matrixWorld = mesh.matrixWorld
  copy.matrixAutoUpdate = copy.matrixWorldAutoUpdate = false
  return copy
}

/** A geometry of which other stretches can be drawn. */
function sameArrays({ index, attributes }: BufferGeometry): BufferGeometry {
  const same = new BufferGeometry()
  same.index = index
  same.attributes = attributes
  return same
}

const shift = new Vector3()
const corner = new Vector3()
