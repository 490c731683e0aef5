import { strToU8, zipSync } from 'fflate'

export type Triple = [x: number, y: number, z: number]

/** One building element: a box, in millimetres. */
export interface Part {
  id: number
  name: string
  /** The kind and the storey of the element: the component tree is made of these. */
  kind: string
  storey: string
  at: Triple
  size: Triple
  /** Red, green, blue and opacity, 0 to 255. */
  colour: [number, number, number, number]
  /** Number of the image on its faces, and its width there; without width it fills each face once. */
  image?: number
  imageWidth?: number
}

/** A model as a building: everything that its package and the server's component tree say about it comes from here. */
export interface Plan {
  /** Name of the package and its folder. */
  stem: string
  /**
   * Groups of elements that are drawn together. Type 101 comes last: glass. With `images` in the first, the whole model may show images.
   */
  meshes: { name: string; type?: number; images?: string[]; parts: Part[] }[]
  /** Copies of an element, each with an id of its own. Its mesh must be named by the stem and an "S". */
  copies?: { of: number; to: { id: number; storey: string; by: Triple }[] }[]
  grid?: { name: string; height: number; axes: { name: string; from: [number, number]; to: [number, number] }[] }[]
}

/** Files by their path. */
export type Files = Record<string, Uint8Array>

/** Faces of a box by their corners, counter-clockwise seen from outside, since only front faces are drawn; and how light each is. */
const faces = [
  { corners: '001 101 111 011', shade: 255 },
  { corners: '010 110 100 000', shade: 110 },
  { corners: '000 100 101 001', shade: 210 },
  { corners: '110 010 011 111', shade: 180 },
  { corners: '010 000 001 011', shade: 160 },
  { corners: '100 110 111 101', shade: 230 }
].map(({ corners, shade }) => ({ corners: corners.split(' ').map(corner => [...corner].map(Number)), shade }))

/** Of each triangle corner: its vertex among the 24 of a box, and its shade. */
const corners = faces.flatMap(({ shade }, face) => [0, 1, 2, 0, 2, 3].map(n => ({ vertex: face * 4 + n, shade })))

/** The triangles of a box. Every face has vertices of its own, because a vertex has only one colour and shade. */
export const boxCorners = corners.map(({ vertex }) => vertex)
export const boxPositions = ({ at, size }: { at: Triple; size: Triple }): number[] =>
  faces.flatMap(face => face.corners.flatMap(([x = 0, y = 0, z = 0]) => [at[0] + x * size[0], at[1] + y * size[1], at[2] + z * size[2]]))

export const bytes = (numbers: Float32Array | Uint32Array): Uint8Array => new Uint8Array(numbers.buffer)

/** Of each vertex: its place in the image, across and up, and the image's number. */
const imagePlaces = ({ size, image = 0, imageWidth }: Part): number[] =>
  faces.flatMap(({ corners: [start = [], right = [], , up = []] }) => {
    const length = (to: number[]): number => size.reduce((sum, side, axis) => sum + (to[axis] === start[axis] ? 0 : side), 0)
    const [across, high] = imageWidth ? [length(right) / imageWidth, length(up) / imageWidth] : [1, 1]
    return [0, 0, image, across, 0, image, across, high, image, 0, high, image]
  })

/** A mesh container. */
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

/** The list of a package: an archive, though it is called .json. */
export const packList = (stem: string, list: unknown): Files => ({
  [`${stem}/${stem}.json`]: zipSync({ [`${stem}.json`]: strToU8(JSON.stringify(list)) })
})

/** Every element of a model, copies included. */
export const elementsOf = ({ meshes, copies = [] }: Plan): Pick<Part, 'id' | 'name' | 'kind' | 'storey'>[] => {
  const parts = meshes.flatMap(mesh => mesh.parts)
  return [...parts, ...copies.flatMap(({ of, to }) => to.map(copy => ({ ...(parts.find(({ id }) => id === of) as Part), ...copy })))]
}

/** All files of a model, as the viewer fetches them. */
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
