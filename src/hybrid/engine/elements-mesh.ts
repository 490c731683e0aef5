import { type Box3, type BufferAttribute, type BufferGeometry, type Material, Matrix4, Mesh, type Ray, Sphere, Vector3 } from 'three'
import { createCodes } from './elements-codes'
import { ElementSpace } from './elements-space'
import { ElementTable } from './elements-table'
import { type Hit, meetTriangles } from './elements-triangles'
import { aimSection, createShading, type Images, materialsOf, type Shading, shadeMoved } from './shaders'

/** The geometry and elements of a mesh. There are two kinds: many elements merged into one, and many copies of one template. */
export interface ElementSource {
  geometry: BufferGeometry
  /** Where the mesh stands: coordinates count from here, so that they stay small and exact however far away the model is. */
  origin: Vector3
  /** By ordinal, as everything here. */
  ids: Uint32Array
  /** Smallest x, y, z, largest x, y, z, where the file puts the element. */
  boxes: Float32Array
  /** The ordinals sorted by place, if somebody has done so already. */
  order?: Uint32Array
  glass: Uint8Array
  /** Whether the elements are copies of templates. */
  copies?: boolean
  /** The element's triangle corners, as a stretch of the geometry's index. */
  corners(ordinal: number): [first: number, end: number]
  /** How far a copy stands from its template, if all are drawn from the template's triangles. */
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
  readonly space: ElementSpace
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
    const { geometry, ids, glass, boxes, order } = source
    this.table = new ElementTable(ids.length, glass)
    this.space = new ElementSpace(boxes, order)
    this.shading = createShading(this.table, { instanced: !!source.offset, copies: source.copies, images })
    geometry.addGroup(0, Infinity, 0)
    geometry.addGroup(0, Infinity, 1)
    this.node = new Mesh(geometry, [])
    this.node.name = name
    this.node.position.copy(source.origin)
    this.codes = createCodes(this)
    this.node.onBeforeRender = this.codes.onBeforeRender = () => aimSection(this.shading, this.node)
    this.bound()
    this.chooseMaterials()
  }

  /** Shows what has been written into the table's lists for some elements, or for all. */
  refresh(ordinals?: Iterable<number>): void {
    this.table.commit(ordinals)
    this.chooseMaterials()
  }

  /** Leaves out a material that would draw nothing: it would cost a pass over all triangles. */
  chooseMaterials(): void {
    const { table, shading, node } = this
    node.material = []
    if (shading.solid && table.solid) node.material.push(shading.solid)
    if (!shading.solid || table.clear) node.material.push(shading.glass)
  }

  /** Moves every element away from where its file puts it, three numbers each. */
  place(shifts: Float32Array | undefined): void {
    this.table.place(shifts)
    this.space.move(shifts)
    shadeMoved(this.shading, this.table)
    this.bound()
  }

  /** The camera passes over meshes that lie outside the picture, so it must know where this one reaches. */
  private bound(): void {
    const { geometry } = this.source
    geometry.boundingBox = this.space.extent
    geometry.boundingSphere = this.space.extent.getBoundingSphere(new Sphere())
    // Else the renderer works it out from all vertices when it sorts for the first pick.
    this.codes.geometry.boundingSphere = geometry.boundingSphere
  }

  key = (ordinal: number): string => `${this.tag}_${this.source.ids[ordinal]}`

  /** Middle of the element within the mesh where its file puts it. */
  centre = (ordinal: number): Vector3 => this.space.restingBox(ordinal).getCenter(new Vector3())

  recolour(ordinal: number, change: (colour: number) => number): void {
    this.source.recolour(ordinal, change)
    this.table.glass[ordinal] = Number(this.source.translucent(ordinal))
  }

  /** Takes back every `recolour`. */
  restore(ordinal: number): void {
    this.source.restore(ordinal)
    this.table.glass[ordinal] = Number(this.source.translucent(ordinal))
  }

  /** Where the element stands in the world now. */
  box = (ordinal: number, target?: Box3): Box3 => this.space.box(ordinal, target).applyMatrix4(this.node.matrixWorld)

  /** Where the user has put the element in the world, however the view is exploded. */
  restingBox(ordinal: number): Box3 {
    const { moves } = this.table
    const box = this.space.restingBox(ordinal)
    if (moves) box.translate(new Vector3().fromArray(moves, ordinal * 3))
    return box.applyMatrix4(this.node.matrixWorld)
  }

  /** Puts the triangles of an element from where the geometry has them to where they stand in the world. */
  placeOf(ordinal: number): Matrix4 {
    const places = this.table.places?.image.data as Float32Array | undefined
    const { offset } = this.source
    const shift = new Vector3()
    if (places) shift.fromArray(places, ordinal * 4)
    if (offset) shift.add(new Vector3().fromArray(offset(ordinal)))
    return new Matrix4().makeTranslation(shift).premultiply(this.node.matrixWorld)
  }

  /** Calls back with each triangle corner of the element, in world coordinates. The vector is the same every time. */
  eachCorner(ordinal: number, call: (corner: Vector3) => void): void {
    const { position } = this.source.geometry.attributes as { position: BufferAttribute }
    const index = (this.source.geometry.index as BufferAttribute).array
    const place = this.placeOf(ordinal)
    const [first, end] = this.source.corners(ordinal)
    const corner = new Vector3()
    for (let i = first; i < end; i++) call(corner.fromBufferAttribute(position, index[i] as number).applyMatrix4(place))
  }

  /** Where a ray of the world first meets the element. */
  meet(ordinal: number, ray: Ray, counts?: (hit: Hit) => boolean): Hit | undefined {
    const { geometry, corners } = this.source
    return meetTriangles(geometry, corners(ordinal), this.placeOf(ordinal), ray, counts)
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
