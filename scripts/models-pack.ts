import { strToU8, zipSync } from 'fflate'

export type Triple = [x: number, y: number, z: number]

/** A building element in the shape of a box, in millimetres. */
export interface Part {
  id: number
  name: string
  /** Type and storey of the element, from which the component tree is built */
  kind: string
  storey: string
  at: Triple
  size: Triple
  /** Red, green, blue and opacity, from 0 to 255 */
  colour: [number, number, number, number]
  /** Number of the image on its faces, and the width of the image on them. Without a width, the image fills each face. */
  image?: number
  imageWidth?: number
}

/** The description of a model. Its package and its component tree on the server are both created from it. */
export interface Plan {
  /** Name of the package and its folder */
  stem: string
  /**
   * Groups of elements in one mesh. Those of type 101 (glass) are rendered last. If the first group has `images`, the whole model is
   * textured.
   */
  meshes: { name: string; type?: number; images?: string[]; parts: Part[] }[]
  /** Instances of an element, each with its own ID. The name of the element's mesh must start with the stem and an "S". */
  copies?: { of: number; to: { id: number; storey: string; by: Triple }[] }[]
  grid?: { name: string; height: number; axes: { name: string; from: [number, number]; to: [number, number] }[] }[]
}

/** File contents by path */
export type Files = Record<string, Uint8Array>

/**
 * The faces of a box: their corners, which are counter-clockwise from outside, since only front faces are rendered, and their brightness.
 */
const faces = [
  { corners: '001 101 111 011', shade: 255 },
  { corners: '010 110 100 000', shade: 110 },
  { corners: '000 100 101 001', shade: 210 },
  { corners: '110 010 011 111', shade: 180 },
  { corners: '010 000 001 011', shade: 160 },
  { corners: '100 110 111 101', shade: 230 }
].map(({ corners, shade }) => ({ corners: corners.split(' ').map(corner => [...corner].map(Number)), shade }))

/** For each triangle corner, its vertex among the 24 of a box, and its shade */
const corners = faces.flatMap(({ shade }, face) => [0, 1, 2, 0, 2, 3].map(n => ({ vertex: face * 4 + n, shade })))

/** The triangles of a box. Faces don't share vertices, because a vertex has only one colour and shade. */
export const boxCorners = corners.map(({ vertex }) => vertex)
export const boxPositions = ({ at, size }: { at: Triple; size: Triple }): number[] =>
  faces.flatMap(face => face.corners.flatMap(([x = 0, y = 0, z = 0]) => [at[0] + x * size[0], at[1] + y * size[1], at[2] + z * size[2]]))

export const bytes = (numbers: Float32Array | Uint32Array): Uint8Array => new Uint8Array(numbers.buffer)

/** Returns the texture coordinates of each vertex and the number of its image. */
const imagePlaces = ({ size, image = 0, imageWidth }: Part): number[] =>
  faces.flatMap(({ corners: [start = [], right = [], , up = []] }) => {
    const length = (to: number[]): number => size.reduce((sum, side, axis) => sum + (to[axis] === start[axis] ? 0 : side), 0)
    const [across, high] = imageWidth ? [length(right) / imageWidth, length(up) / imageWidth] : [1, 1]
    return [0, 0, image, across, 0, image, across, high, image, 0, high, image]
  })

/** Creates a mesh container. */
function packMesh(name: string, parts: Part[], textured = false): Uint8Array {
  const position = new Float32Array(parts.length * 72)
  const index = new Uint32Array(parts.length * 36)
  const colour = new Uint8Array(parts.length * 144)
  const shade = new Uint8Array(parts.length * 36)
  for (const [n, part] of parts.entries()) {
    position.set(boxPositions(part), n * 72)
    for (const [k, corner] of corners.entries()) {
      index[n * 36 + k] = n * 24 + corner.vertex
      shade[n * 36 + k] = corner.shade
      colour.set(part.colour, n * 144 + k * 4)
    }
  }
  const ranges = (each: number) => bytes(Uint32Array.from(parts.flatMap(({ id }, n) => [id, n * each, (n + 1) * each])))
  return zipSync({
    [`${name}.ver`]: bytes(position),
    [`${name}.pos`]: bytes(index),
    [`${name}.color`]: colour,
    [`${name}.normal`]: shade,
    [`${name}.id`]: ranges(36),
    [`${name}.index`]: ranges(24),
    ...(textured ? { [`${name}.tex`]: bytes(new Float32Array(parts.flatMap(imagePlaces))) } : {})
  })
}

/** Creates the list of a package, which is an archive in spite of its extension .json. */
export const packList = (stem: string, list: unknown): Files => ({
  [`${stem}/${stem}.json`]: zipSync({ [`${stem}.json`]: strToU8(JSON.stringify(list)) })
})

/** Returns all elements of a model, including instances. */
export const elementsOf = ({ meshes, copies = [] }: Plan): Pick<Part, 'id' | 'name' | 'kind' | 'storey'>[] => {
  const parts = meshes.flatMap(mesh => mesh.parts)
  return [...parts, ...copies.flatMap(({ of, to }) => to.map(copy => ({ ...(parts.find(({ id }) => id === of) as Part), ...copy })))]
}

/** Returns all files of a model. */
export function packModel({ stem, meshes, copies = [], grid = [] }: Plan): Files {
  const textured = !!meshes[0]?.images
  const list = {
    model: meshes.map(({ name, type = 0, images }) => ({ model: name, type, ...(images ? { textures: ['', ...images] } : {}) })),
    instance: copies.map(({ of, to }) => ({
      MainId: of,
      Ids: to.map(({ id, by: [x, y, z] }) => ({ Id: id, OffsetX: x, OffsetY: y, OffsetZ: z }))
    })),
    grid: grid.map(({ name, height, axes }) => ({
      n: name,
      h: height,
      p: axes.map(({ name, from: [sx, sy], to: [ex, ey] }) => ({ n: name, sx, sy, ex, ey }))
    }))
  }
  return {
    ...packList(stem, list),
    ...Object.fromEntries(meshes.map(({ name, parts }) => [`${stem}/zb/${name}.zb`, packMesh(name, parts, textured)]))
  }
}
