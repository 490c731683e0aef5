/*
 * Lays out an office building as boxes in millimetres and offers it as one plan for the packer.
 * The constants are computed from top to bottom when the module loads, and the elements and column
 * instances share one ID counter. The order of the declarations therefore decides the IDs: the
 * structure starts at 20000, followed by the roof, bands, panes, the column and its instances.
 */
import type { Part, Plan, Triple } from './models-pack'

/** With characters that URLs encode, as in the names that organisations use. */
const stem = '1#综合楼 全专业'
const HEIGHT = 3600
/** Distance between the columns */
const BAY = 6000
const [ACROSS, DEEP] = [7, 4]
const [WIDTH, DEPTH] = [ACROSS * BAY, DEEP * BAY]

const concrete: Part['colour'] = [216, 213, 205, 255]
const wall: Part['colour'] = [178, 180, 181, 255]
const column: Part['colour'] = [150, 160, 172, 255]
const band: Part['colour'] = [84, 104, 124, 255]
const glass: Part['colour'] = [146, 190, 212, 110]

/**
 * The index is shifted by one so that 1层 has its floor at 0: the basement lies at -3600 and 9层 at
 * 8 × 3600 = 28800.
 */
const storeys = ['-1层', '1层', '2层', '3层', '4层', '5层', '6层', '7层', '8层', '9层'].map((name, n) => ({
  name,
  floor: (n - 1) * HEIGHT
}))

let next = 20000
const part = (storey: string, kind: string, name: string, at: Triple, size: Triple, colour: Part['colour']): Part => ({
  id: next++,
  storey,
  kind,
  name,
  at,
  size,
  colour
})

const structure = storeys.flatMap(({ name, floor }) => {
  // The walls end 250 below the next floor, where its slab begins. The two short walls start at
  // 8300 and are 7400 long, so they fit between the long ones without overlapping.
  const core = (at: [number, number], size: [number, number]) =>
    part(name, '剪力墙', '核心筒墙 300mm', [...at, floor], [...size, HEIGHT - 250], wall)
  return [
    part(name, '楼板', '现浇楼板 250mm', [-300, -300, floor - 250], [WIDTH + 600, DEPTH + 600, 250], concrete),
    core([15000, 8000], [12000, 300]),
    core([15000, 15700], [12000, 300]),
    core([15000, 8300], [300, 7400]),
    core([26700, 8300], [300, 7400])
  ]
})
/**
 * Its underside, 32400 - 250 = 32150, meets the top of the walls of 9层, 28800 + 3350.
 */
const roof = part('9层', '楼板', '屋面板 300mm', [-300, -300, 9 * HEIGHT - 250], [WIDTH + 600, DEPTH + 600, 300], concrete)

/** The positions of the facade panels on all four sides, and their sizes */
const sides = [
  ...Array.from({ length: ACROSS }, (_, n) => [0, DEPTH].map(y => ({ at: [n * BAY + 50, y - 60], size: [BAY - 100, 120] }))),
  ...Array.from({ length: DEEP }, (_, n) => [0, WIDTH].map(x => ({ at: [x - 60, n * BAY + 50], size: [120, BAY - 100] })))
].flat() as { at: [number, number]; size: [number, number] }[]

/**
 * The basement gets no facade and no grid.
 */
const above = storeys.slice(1)
const bands = above.flatMap(({ name, floor }) =>
  sides.map(({ at, size }) => part(name, '幕墙', '层间铝板', [...at, floor], [...size, 900], band))
)
/**
 * A pane stands on its band and ends 900 + 2450 = 3350 above the floor, which leaves the height of
 * the next slab free.
 */
const panes = above.flatMap(({ name, floor }) =>
  sides.map(({ at, size }) => part(name, '幕墙', '中空玻璃', [...at, floor + 900], [...size, HEIGHT - 1150], glass))
)

const template = part('-1层', '结构柱', '框架柱 600×600', [-300, -300, -HEIGHT], [600, 600, HEIGHT - 250], column)
/**
 * Offsets count from the template in the basement, so adding HEIGHT cancels its own -3600. Rows
 * have 8 columns: n = 10 gives x = 2 × 6000 and y = 1 × 6000. The filter drops the offset 0, 0, 0,
 * where the template itself stands; the ID taken for it stays unused.
 */
const columns = storeys
  .flatMap(({ name, floor }) =>
    Array.from({ length: (ACROSS + 1) * (DEEP + 1) }, (_, n) => ({
      id: next++,
      storey: name,
      by: [(n % (ACROSS + 1)) * BAY, Math.floor(n / (ACROSS + 1)) * BAY, floor + HEIGHT] as Triple
    }))
  )
  .filter(({ by }) => by.some(Boolean))

/** An office tower with a basement and nine storeys, a core, columns and a glass facade. */
export const tower: Plan = {
  stem,
  meshes: [
    { name: `${stem}_structure`, parts: [...structure, roof] },
    { name: `${stem}_bands`, parts: bands },
    { name: `${stem}S_columns`, parts: [template] },
    { name: `${stem}_glass`, type: 101, parts: panes }
  ],
  copies: [{ of: template.id, to: columns }],
  grid: above.map(({ name, floor }) => ({
    name,
    height: floor,
    axes: [
      ...Array.from({ length: DEEP + 1 }, (_, n) => ({
        name: 'ABCDE'.charAt(n),
        from: [WIDTH + 2000, n * BAY] as [number, number],
        to: [-2000, n * BAY] as [number, number]
      })),
      ...Array.from({ length: ACROSS + 1 }, (_, n) => ({
        name: String(n + 1),
        from: [n * BAY, -2000] as [number, number],
        to: [n * BAY, DEPTH + 2000] as [number, number]
      }))
    ]
  }))
}
