/*
 * Describes several models as plans and turns those for the demo into package files. The plans are
 * plain data; packing yields file contents by path in memory, and nothing reaches the disk until
 * these are written to a folder. That happens only when the module is run as a script, so other
 * modules can import the plans without side effects. The small slab model and the benchmark blocks
 * are not among the demo files.
 */
import { mkdirSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { type Files, type Part, type Plan, packModel } from './models-pack'
import { bricks } from './models-picture'
import { tower } from './models-tower'

/**
 * Floors count from 0 and are 4000 apart: slab(2) has ID 1002, belongs to 3层 and starts at a
 * height of 8000.
 */
const slab = (floor: number): Part => ({
  id: 1000 + floor,
  name: '楼板',
  kind: '楼板',
  storey: `${floor + 1}层`,
  at: [0, 0, floor * 4000],
  size: [20000, 12000, 300],
  colour: [200, 200, 190, 255]
})

/** A small model with all features: three slabs, a column with two instances, and a grid with one intersection. */
export const slabs: Plan = {
  stem: 'SlabsAndColumns1',
  meshes: [
    { name: 'SlabsAndColumns1_slabs', parts: [slab(0), slab(1), slab(2)] },
    {
      name: 'SlabsAndColumns1S_columns',
      parts: [{ ...slab(0), id: 500, name: '柱', kind: '结构柱', at: [0, 0, 300], size: [500, 500, 3700], colour: [120, 150, 220, 255] }]
    }
  ],
  copies: [
    {
      of: 500,
      to: [
        { id: 70000, storey: '1层', by: [6000, 0, 0] },
        { id: 70001, storey: '1层', by: [12000, 0, 0] }
      ]
    }
  ],
  grid: [
    {
      name: '1F',
      height: 0,
      axes: [
        { name: 'A', from: [20000, 0], to: [0, 0] },
        { name: '1', from: [6000, -2000], to: [6000, 14000] }
      ]
    }
  ]
}

/** A brick gatehouse with textured walls. Its first elements have the same IDs as those of the tower. */
export const gatehouse: Plan = {
  stem: 'DemoGatehouse001',
  meshes: [
    {
      name: 'DemoGatehouse001_walls',
      images: ['images/bricks.bmp'],
      parts: (
        [
          ['地坪', [-12000, -20000, -300], [24000, 12000, 200], 0],
          ['砖墙', [-6000, -17000, -100], [9000, 240, 3600], 1],
          ['砖墙', [-6000, -12000, -100], [9000, 240, 3600], 1],
          ['砖墙', [-6000, -16760, -100], [240, 4760, 3600], 1],
          ['屋面板', [-6600, -17600, 3500], [10200, 6200, 200], 0]
        ] as const
      ).map(([name, at, size, image], n) => ({
        id: 20000 + n,
        name,
        kind: name,
        storey: '1层',
        at: [...at] as Part['at'],
        size: [...size] as Part['size'],
        colour: [206, 204, 198, 255] as Part['colour'],
        image,
        imageWidth: 1000
      }))
    }
  ]
}

/** Creates a model of many boxes in meshes of 5,000, for benchmarks. */
export const blocks = (count: number): Plan => {
  const stem = 'ManyBlocks000001'
  const parts = Array.from({ length: count }, (_, n): Part => {
    // Each level is a field 50 boxes wide. For n = 5123, level is 1 and place is 123, so the box
    // stands at x = 23 × 900 = 20700, y = 2 × 900 = 1800 and z = 3000.
    const [level, place] = [Math.floor(n / 5000), n % 5000]
    return {
      id: 100000 + n,
      name: '砌块',
      kind: '砌块',
      storey: `${level + 1}层`,
      at: [(place % 50) * 900, Math.floor(place / 50) * 900, level * 3000],
      size: [600, 600, 2500],
      colour: [(place * 7) % 256, (place * 13) % 256, 180, 255]
    }
  })
  // The meshes are cut at the same 5000 as the levels, so each holds one storey. The last may be
  // shorter: 12000 boxes give three meshes, the last with 2000. A count of 0 gives none.
  return {
    stem,
    meshes: Array.from({ length: Math.ceil(count / 5000) }, (_, n) => ({
      name: `${stem}_${n}`,
      parts: parts.slice(n * 5000, n * 5000 + 5000)
    }))
  }
}

/** Returns a model whose second mesh file is truncated. */
export function broken(): Files {
  // The other stem puts the files in a folder of their own, so they don't replace the tower's when
  // both are merged.
  const files = packModel({ ...tower, stem: 'DemoBroken000001' })
  // The keys keep the order in which the packer added them, the list first and then the meshes, so
  // the second .zb file is that of the facade bands.
  const [, cut] = Object.keys(files).filter(path => path.endsWith('.zb'))
  // A zip archive has its directory at the end, which the cut removes. The shortened file must
  // come after the spread to replace the whole one.
  return { ...files, [cut as string]: (files[cut as string] as Uint8Array).subarray(0, 2000) }
}

/** Returns the demo models for the viewer. */
export const demoModels = (): Files => ({
  ...packModel(tower),
  ...packModel(gatehouse),
  [`${gatehouse.stem}/images/bricks.bmp`]: bricks(),
  ...broken()
})

export function writeFiles(folder: string, files: Files): void {
  for (const [path, content] of Object.entries(files)) {
    // Paths contain folders, such as the stem and zb, which must exist before the file is written.
    // Existing files are overwritten, and others in the folder stay.
    const file = join(folder, path)
    mkdirSync(dirname(file), { recursive: true })
    writeFileSync(file, content)
  }
}

if (process.argv[1] === fileURLToPath(import.meta.url)) writeFiles(process.argv[2] ?? '.', demoModels())
