import { zipSync } from 'fflate'
import { bytes, type Files, packList } from '../scripts/models-pack'

const MESH = 20_000

/** Returns a model with very many elements. Each is a single triangle, so that a million of them fit into memory. */
export function packCrowd(stem: string, count: number): Files {
  const names = Array.from({ length: count / MESH }, (_, n) => `${stem}_${n}_of_the_crowd`)
  return {
    ...packList(stem, { model: names.map(model => ({ model, type: 0 })), instance: [] }),
    ...Object.fromEntries(names.map((name, level) => [`${stem}/zb/${name}.zb`, packLevel(name, level)]))
  }
}

/** Returns the mesh of one storey. Its element IDs start at its number times the size of a mesh. */
function packLevel(name: string, level: number): Uint8Array {
  const position = new Float32Array(MESH * 9)
  const ranges = new Uint32Array(MESH * 3)
  for (let n = 0; n < MESH; n++) {
    const [x, y, z] = [(n % 200) * 1000, Math.floor(n / 200) * 1000, level * 3000]
    position.set([x, y, z, x + 800, y, z, x, y + 800, z], n * 9)
    ranges.set([level * MESH + n, n * 3, n * 3 + 3], n * 3)
  }
  return zipSync(
    {
      [`${name}.ver`]: bytes(position),
      [`${name}.pos`]: bytes(Uint32Array.from({ length: MESH * 3 }, (_, n) => n)),
      [`${name}.color`]: new Uint8Array(MESH * 12).fill(255),
      [`${name}.normal`]: new Uint8Array(MESH * 3).fill(255),
      [`${name}.id`]: bytes(ranges),
      [`${name}.index`]: bytes(ranges)
    },
    { level: 1 }
  )
}
