/*
 * Builds the arrays of one mesh from elements of several sources, with a separate set of vertices
 * and triangles for each copy. It first measures every piece to allocate arrays of the exact size,
 * then fills them in a single pass. Three running counters, for elements, vertices and triangle
 * corners, tie the lists together, so they must advance in step.
 */
import { type BufferAttribute, Matrix4, Vector3 } from 'three'
import type { ElementSource } from './elements-mesh'
import { sortByPlace } from './elements-order'
import { type Stretch, stretchOf } from './elements-stretch'
import { originOf } from './origin'
import type { MeshData } from './package-mesh'

/** An element to copy, with the ID and the transformation of each copy. */
export interface Piece {
  source: ElementSource
  ordinal: number
  /**
   * `place` is applied to the geometry's raw coordinates. An instance's offset isn't added here,
   * so the matrix must include it.
   */
  copies: { id: number; place: Matrix4 }[]
}

type Span = Piece & Stretch

/**
 * Copies elements into one mesh, with their own colours. `images` also copies the texture coordinates, which all elements must
 * have.
 */
export function merge(pieces: Piece[], images = false): MeshData {
  const spans = pieces.map((piece): Span => ({ ...piece, ...stretchOf(piece.source, piece.ordinal) }))
  // Sizes count once per copy: 8 vertices with 3 copies add 24.
  const sum = (size: (span: Span) => number): number => spans.reduce((all, span) => all + size(span) * span.copies.length, 0)
  const vertexCount = sum(span => span.vertices)
  const count = sum(() => 1)

  const position = new Float32Array(vertexCount * 3)
  const colour = new Uint32Array(vertexCount)
  const element = new Uint32Array(vertexCount)
  const uvs = images ? new Float32Array(vertexCount * 3) : undefined
  const index = new Uint32Array(sum(span => span.end - span.first))
  const corners = new Uint32Array(count * 3)
  const vertices = new Uint32Array(count * 3)
  const boxes = new Float32Array(count * 6)
  const glass = new Uint8Array(count)

  // The first vertex of the first copy determines the origin. It must be known before any point is
  // written, since all are stored relative to it.
  const origin = originOf(spans[0] ? firstVertex(spans[0]).toArray() : [])
  let ordinal = 0
  let vertex = 0
  let corner = 0
  for (const span of spans) {
    const { source, lowest, first, end, list, copies } = span
    const { attributes } = source.geometry
    // Returns a view of the element's own vertices, from `lowest` on, and copies nothing.
    const part = <List extends Float32Array | Uint32Array>(name: string, each: number): List =>
      arrayOf(attributes[name] as BufferAttribute).subarray(lowest * each, (lowest + span.vertices) * each) as List
    const from = part<Float32Array>('position', 3)
    const marks = part<Uint32Array>('element', 1)
    /** The colour of a recoloured instance, otherwise 0. */
    const own = attributes.ownColour ? arrayOf(attributes.ownColour as BufferAttribute)[span.ordinal] : 0
    for (const { id, place } of copies) {
      boxes.set(transform(from, place, origin, position.subarray(vertex * 3)), ordinal * 6)
      // An instance's own colour applies to all its vertices. With 0, the vertices keep the
      // colours of the shared triangles.
      if (own) colour.fill(own, vertex, vertex + span.vertices)
      else colour.set(part<Uint32Array>('colour', 1), vertex)
      // Without `uvs`, the argument isn't evaluated either, so the sources may lack this
      // attribute.
      uvs?.set(part<Float32Array>('uvs', 3), vertex * 3)
      // Keeps the highest byte of the mark and replaces the low 24 bits: 0x05000007 becomes
      // 0x0500012c for ordinal 300.
      for (let n = 0; n < span.vertices; n++) element[vertex + n] = ((marks[n] as number) & 0xff000000) | ordinal
      // Must precede the loop over the index, which advances `corner`.
      corners.set([id, corner, corner + end - first], ordinal * 3)
      vertices.set([id, vertex, vertex + span.vertices], ordinal * 3)
      // Renumbers the vertices: with `lowest` 100 and `vertex` 40, 103 becomes 43.
      for (let n = first; n < end; n++) index[corner++] = (list[n] as number) - lowest + vertex
      glass[ordinal++] = source.glass[span.ordinal] as number
      vertex += span.vertices
    }
  }
  return {
    origin,
    position,
    index,
    element,
    uvs,
    corners,
    vertices,
    boxes,
    glass,
    colour: new Uint8Array(colour.buffer),
    order: sortByPlace(boxes)
  }
}

/** Colours are stored as bytes. Copying them as 32-bit numbers is faster. */
const arrayOf = ({ array, itemSize }: BufferAttribute): Float32Array | Uint32Array =>
  array instanceof Uint8Array && itemSize === 4
    ? new Uint32Array(array.buffer, array.byteOffset, array.length / 4)
    : (array as Float32Array | Uint32Array)

const firstVertex = ({ source, lowest, copies }: Span): Vector3 =>
  new Vector3()
    .fromBufferAttribute(source.geometry.attributes.position as BufferAttribute, lowest)
    .applyMatrix4(copies[0]?.place ?? new Matrix4())

/** Transforms points, writes them relative to `origin`, and returns their bounding box. */
function transform(from: Float32Array, { elements: e }: Matrix4, origin: number[], to: Float32Array): number[] {
  // Without any points, the box stays inverted and infinite.
  const box = [Infinity, Infinity, Infinity, -Infinity, -Infinity, -Infinity]
  for (let axis = 0; axis < 3; axis++) {
    const x = e[axis] as number
    const y = e[4 + axis] as number
    const z = e[8 + axis] as number
    // Subtracting the origin here, in double precision, keeps large coordinates from losing digits
    // when they are stored as 32-bit floats.
    const shift = (e[12 + axis] as number) - (origin[axis] as number)
    for (let n = 0; n < from.length; n += 3) {
      // Rounds to the stored precision, so that the box fits the written points exactly.
      const at = Math.fround((from[n] as number) * x + (from[n + 1] as number) * y + (from[n + 2] as number) * z + shift)
      to[n + axis] = at
      if (at < (box[axis] as number)) box[axis] = at
      if (at > (box[axis + 3] as number)) box[axis + 3] = at
    }
  }
  return box
}
