import {
  type Box3,
  type BufferAttribute,
  type BufferGeometry,
  DoubleSide,
  type Material,
  Matrix4,
  Mesh,
  type Ray,
  Sphere,
  Vector3
} from 'three'
import { createCodes } from './elements-codes'
import { ElementSpace } from './elements-space'
import { ElementTable } from './elements-table'
import { type Hit, meetTriangles } from './elements-triangles'
import { aimSection, createShading, type Images, materialsOf, type Shading, shadeMoved } from './shaders'

/** The geometry and elements of a mesh: either many elements merged into one geometry, or many instances of one template. */
export interface ElementSource {
  geometry: BufferGeometry
  /**
   * The position of the mesh. Coordinates are relative to it, so they stay small and precise even if the model is far from the world's
   * origin.
   */
  origin: Vector3
  /** Element IDs by ordinal, as all lists here. */
  ids: Uint32Array
  /** Bounding box of each element at its original position: smallest x, y, z, then largest x, y, z. */
  boxes: Float32Array
  /** The ordinals in spatial order, if they are already sorted. */
  order?: Uint32Array
  glass: Uint8Array
  /** Whether the elements are copies of templates. */
  copies?: boolean
  /** The range of the element's triangle corners in the geometry's index. */
  corners(ordinal: number): [first: number, end: number]
  /** The offset of an instance from its template, if all instances share the template's triangles. */
  offset?(ordinal: number): ArrayLike<number>
  /** The element's own colour, without any overlay. */
  colour(ordinal: number): number
  recolour(ordinal: number, change: (colour: number) => number): void
  /** Whether the element's own colour is translucent. */
  translucent(ordinal: number): boolean
  /** Restores the element's colour from the package. */
  restore(ordinal: number): void
  /** Returns the element for a three-byte picking code. */
  decode(code: number): number
}

/** A mesh whose elements can be picked, coloured, hidden and moved individually. */
export class ElementMesh {
  /** The model's tag, with which the keys of its elements begin. */
  tag = ''
  readonly table: ElementTable
  readonly space: ElementSpace
  readonly shading: Shading
  /** The visible mesh. */
  readonly node: Mesh<BufferGeometry, Material[]>
  /** The same triangles in picking codes. It shares the world matrix of `node`. */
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

  /** Applies changes of the table's lists, for some elements or for all. */
  refresh(ordinals?: Iterable<number>): void {
    this.table.commit(ordinals)
    this.chooseMaterials()
  }

  /** Omits a material without elements, since it would cost a pass over all triangles. */
  chooseMaterials(): void {
    const { table, shading, node } = this
    node.material = []
    if (shading.solid && table.solid) node.material.push(shading.solid)
    if (!shading.solid || table.clear) node.material.push(shading.glass)
  }

  /** Moves the elements by three numbers each, relative to their original positions. */
  place(shifts: Float32Array | undefined): void {
    this.table.place(shifts)
    this.space.move(shifts)
    shadeMoved(this.shading, this.table)
    this.bound()
  }

  /** Updates the bounds, by which the renderer skips meshes outside the view. */
  private bound(): void {
    const { geometry } = this.source
    geometry.boundingBox = this.space.extent
    geometry.boundingSphere = this.space.extent.getBoundingSphere(new Sphere())
    // Otherwise the renderer computes it from all vertices when it sorts for the first pick.
    this.codes.geometry.boundingSphere = geometry.boundingSphere
  }

  /** Whether triangles are visible from both sides, not only from the front. */
  get isTwoSided(): boolean {
    return this.shading.codes.side === DoubleSide
  }

  key = (ordinal: number): string => `${this.tag}_${this.source.ids[ordinal]}`

  /** Returns the centre of the element's original position, in the mesh's coordinates. */
  centre = (ordinal: number): Vector3 => this.space.restingBox(ordinal).getCenter(new Vector3())

  recolour(ordinal: number, change: (colour: number) => number): void {
    this.source.recolour(ordinal, change)
    this.table.glass[ordinal] = Number(this.source.translucent(ordinal))
  }

  /** Reverts all `recolour` calls for the element. */
  restore(ordinal: number): void {
    this.source.restore(ordinal)
    this.table.glass[ordinal] = Number(this.source.translucent(ordinal))
  }

  /** Returns the element's current bounding box in the world. */
  box = (ordinal: number, target?: Box3): Box3 => this.space.box(ordinal, target).applyMatrix4(this.node.matrixWorld)

  /** Returns the element's bounding box in the world without the exploded view, but with the user's moves. */
  restingBox(ordinal: number): Box3 {
    const { moves } = this.table
    const box = this.space.restingBox(ordinal)
    if (moves) box.translate(new Vector3().fromArray(moves, ordinal * 3))
    return box.applyMatrix4(this.node.matrixWorld)
  }

  /** Returns the matrix from the geometry's coordinates of an element to the world. */
  placeOf(ordinal: number): Matrix4 {
    const places = this.table.places?.image.data as Float32Array | undefined
    const { offset } = this.source
    const shift = new Vector3()
    if (places) shift.fromArray(places, ordinal * 4)
    if (offset) shift.add(new Vector3().fromArray(offset(ordinal)))
    return new Matrix4().makeTranslation(shift).premultiply(this.node.matrixWorld)
  }

  /** Calls back with each triangle corner of the element, in world coordinates. The vector is reused. */
  eachCorner(ordinal: number, call: (corner: Vector3) => void): void {
    const { position } = this.source.geometry.attributes as { position: BufferAttribute }
    const index = (this.source.geometry.index as BufferAttribute).array
    const place = this.placeOf(ordinal)
    const [first, end] = this.source.corners(ordinal)
    const corner = new Vector3()
    for (let i = first; i < end; i++) call(corner.fromBufferAttribute(position, index[i] as number).applyMatrix4(place))
  }

  /** Returns the first intersection of a world ray with the element. */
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
