import { strToU8, zipSync } from 'fflate'

type Triple = [x: number, y: number, z: number]

/** One building element: a box, in millimetres. */
export interface Part {
  id: number
  name: string
  /** What kind of element it is, and on which storey it stands: the component tree is made of these. */
  kind: string
  storey: string
  at: Triple
  size: Triple
  /** Red, green, blue and opacity, 0 to 255. */
  colour: [number, number, number, number]
  /** Number of the image on its faces. */
  image?: number
}

/** A model as a building: everything that its package and the server's component tree say about it comes from here. */
export interface Plan {
  /** Name of the package and its folder. */
  stem: string
  /** Groups of elements that are drawn together. Type 101 comes last: glass. With `images` in the first, the whole model may show images. */
  meshes: { name: string; type?: number; images?: string[]; parts: Part[] }[]
  /** Copies of an element, each with an id of its own. Its mesh must be named by the stem and an "S". */
  copies?: { of: number; to: { id: number; storey: string; by: Triple }[] }[]
  grid?: { name: string; height: number; axes: { name: string; from: [number, number]; to: [number, number] }[] }[]
}

/** Files by their path. */
export type Files = Record<string, Uint8Array>

/** Corners of each face of a box, counter-clockwise seen from outside, since only front faces are drawn; and the face's shade. */
const faces: { corners: [Triple, Triple, Triple, Triple]; shade: number }[] = [
  {
    corners: [
      [0, 0, 1],
      [1, 0, 1],
      [1, 1, 1],
      [0, 1, 1]
    ],
    shade: 255
  },
  {
    corners: [
      [0, 1, 0],
      [1, 1, 0],
      [1, 0, 0],
      [0, 0, 0]
    ],
    shade: 110
  },
  {
    corners: [
      [0, 0, 0],
      [1, 0, 0],
      [1, 0, 1],
      [0, 0, 1]
    ],
    shade: 210
  },
  {
    corners: [
      [1, 1, 0],
      [0, 1, 0],
      [0, 1, 1],
      [1, 1, 1]
    ],
    shade: 180
  },
  {
    corners: [
      [0, 1, 0],
      [0, 0, 0],
      [0, 0, 1],
      [0, 1, 1]
    ],
    shade: 160
  },
  {
    corners: [
      [1, 0, 0],
      [1, 1, 0],
      [1, 1, 1],
      [1, 0, 1]
    ],
    shade: 230
  }
]
const triangles = [0, 1, 2, 0, 2, 3]
const places = [
  [0, 0],
  [1, 0],
  [1, 1],
  [0, 1]
] as const

const bytes = (numbers: Float32Array | Uint32Array): Uint8Array => new Uint8Array(numbers.buffer)

/** A mesh container. Every face has four vertices of its own: a vertex has only one colour and shade. */
export function packMesh(name: string, parts: Part[], textured = false): Uint8Array {
  const vertices = parts.length * 24
  const corners = parts.length * 36
  const position = new Float32Array(vertices * 3)
  const image = new Float32Array(vertices * 3)
  const index = new Uint32Array(corners)
  const colour = new Uint8Array(corners * 4)
  const shade = new Uint8Array(corners)
  let vertex = 0
  let corner = 0
  for (const part of parts) {
    for (const face of faces) {
      for (const n of triangles) {
        index[corner] = vertex + n
        shade[corner] = face.shade
        colour.set(part.colour, corner * 4)
        corner++
      }
      face.corners.forEach((at, n) => {
        position.set(
          at.map((far, axis) => (part.at[axis] as number) + far * (part.size[axis] as number)),
          vertex * 3
        )
        image.set([...(places[n] as [number, number]), part.image ?? 0], vertex * 3)
        vertex++
      })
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
    ...(textured ? { [`${name}.tex`]: bytes(image) } : {})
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
