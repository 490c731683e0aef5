import { PackageError, unpack } from './archive'
import { sortByPlace } from './elements-order'
import { countFrom, type Origin, originOf } from './origin'

/** The data of a mesh container, in the format for the GPU. An element's ordinal is its index in the container's list. */
export interface MeshData {
  /** The position of the mesh. All coordinates are relative to it. */
  origin: Origin
  /** Three coordinates in millimetres for each vertex. */
  position: Float32Array
  /** The vertex of each triangle corner. */
  index: Uint32Array
  /** The colour of each vertex from the package: red, green, blue, opacity. */
  colour: Uint8Array
  /**
   * For each vertex, its element's ordinal in the low 24 bits and its shade in the high 8. Without an element, the ordinal is one after the
   * last.
   */
  element: Uint32Array
  /** For each vertex, its texture coordinates and the number of the image, 0 for none. */
  uvs?: Float32Array
  /** For each element: ID, first corner, end corner. */
  corners: Uint32Array
  /** For each element: ID, first vertex, end vertex. */
  vertices: Uint32Array
  /** For each element: smallest x, y, z, then largest x, y, z. */
  boxes: Float32Array
  /** The ordinals in spatial order. */
  order: Uint32Array
  /** For each element, whether its colour is translucent. */
  glass: Uint8Array
}

/** Meshes without textures have always been displayed with this offset from the coordinates in their files, along each axis. */
const SHIFT = 100

const parts = ['.ver', '.pos', '.color', '.normal', '.id', '.index'] as const

export async function readMesh(archive: Uint8Array, stem: string, textured: boolean): Promise<MeshData> {
  const files = await unpack(
    archive,
    [...parts, ...(textured ? ['.tex'] : [])].map(part => stem + part)
  )
  const numbers = <View>(part: string, type: NumberArray<View>, each: number): View =>
    view(files[stem + part] as Uint8Array, type, part, each)

  const position = numbers('.ver', Float32Array, 3)
  const index = numbers('.pos', Uint32Array, 3)
  const cornerColour = numbers('.color', Uint32Array, 1)
  const shade = numbers('.normal', Uint8Array, 1)
  const corners = numbers('.id', Uint32Array, 3)
  const vertices = numbers('.index', Uint32Array, 3)
  const uvs = textured ? numbers('.tex', Float32Array, 3) : undefined

  const count = position.length / 3
  if (cornerColour.length !== index.length || shade.length !== index.length) throw new PackageError('has corners without colour or shade')
  if (uvs && uvs.length !== position.length) throw new PackageError('has vertices without a place in the image')
  if (corners.length !== vertices.length) throw new PackageError('lists elements without corners or vertices')
  checkRanges(corners, index.length)
  checkRanges(vertices, count)

  const start = originOf(position)
  if (start.some(at => at)) countFrom(start, position, position)
  const boxes = boxesOf(position, vertices)
  return {
    origin: textured ? start : (start.map(at => at + SHIFT) as Origin),
    position,
    index,
    ...spread(index, cornerColour, shade, corners, count),
    uvs,
    corners,
    vertices,
    boxes,
    order: sortByPlace(boxes)
  }
}

type NumberArray<View> = { new (buffer: ArrayBufferLike, start: number, length: number): View; BYTES_PER_ELEMENT: number }

function view<View>(bytes: Uint8Array, type: NumberArray<View>, part: string, each: number): View {
  const length = bytes.length / type.BYTES_PER_ELEMENT
  if (length % each) throw new PackageError(`has a "${part}" that is cut off`)
  return new type(bytes.buffer, bytes.byteOffset, length)
}

function checkRanges(ranges: Uint32Array, limit: number): void {
  for (let i = 0; i < ranges.length; i += 3) {
    const first = ranges[i + 1] as number
    const end = ranges[i + 2] as number
    if (first > end || end > limit) throw new PackageError('has an element that reaches beyond the mesh')
  }
}

/**
 * Files have a colour and a shade for each triangle corner, but the GPU needs them for each vertex. A vertex gets those of its last corner.
 */
function spread(index: Uint32Array, cornerColour: Uint32Array, shade: Uint8Array, corners: Uint32Array, count: number) {
  const colour = new Uint32Array(count)
  const element = new Uint32Array(count)
  const elements = corners.length / 3
  const glass = new Uint8Array(elements)

  const paint = (first: number, end: number, ordinal: number): void => {
    for (let corner = first; corner < end; corner++) {
      const vertex = index[corner] as number
      const rgba = cornerColour[corner] as number
      if (vertex >= count) throw new PackageError('has a corner without vertex')
      if (rgba < 0xff000000) glass[ordinal] = 1
      colour[vertex] = rgba
      element[vertex] = ordinal | ((shade[corner] as number) << 24)
    }
  }

  let painted = 0
  for (let ordinal = 0; ordinal < elements; ordinal++) {
    const first = corners[ordinal * 3 + 1] as number
    const end = corners[ordinal * 3 + 2] as number
    if (first > painted) paint(painted, first, elements)
    paint(first, end, ordinal)
    painted = Math.max(painted, end)
  }
  paint(painted, index.length, elements)
  return { colour: new Uint8Array(colour.buffer), element, glass }
}

function boxesOf(position: Float32Array, vertices: Uint32Array): Float32Array {
  const boxes = new Float32Array(vertices.length * 2)
  for (let element = 0; element * 3 < vertices.length; element++) {
    const first = (vertices[element * 3 + 1] as number) * 3
    const end = (vertices[element * 3 + 2] as number) * 3
    let x0 = Infinity,
      y0 = Infinity,
      z0 = Infinity,
      x1 = -Infinity,
      y1 = -Infinity,
      z1 = -Infinity
    for (let i = first; i < end; i += 3) {
      const x = position[i] as number
      const y = position[i + 1] as number
      const z = position[i + 2] as number
      if (x < x0) x0 = x
      if (x > x1) x1 = x
      if (y < y0) y0 = y
      if (y > y1) y1 = y
      if (z < z0) z0 = z
      if (z > z1) z1 = z
    }
    if (end > first && !Number.isFinite(x0 + y0 + z0 + x1 + y1 + z1)) throw new PackageError('has an element without a place')
    // An array for `set` would cost more than the search.
    const box = element * 6
    boxes[box] = x0
    boxes[box + 1] = y0
    boxes[box + 2] = z0
    boxes[box + 3] = x1
    boxes[box + 4] = y1
    boxes[box + 5] = z1
  }
  return boxes
}
