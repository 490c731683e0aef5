/*
 * Checks the storey order, grouping, hiding and door search of the outlines against small invented
 * models. Paths such as "2层/墙/1" are turned into server rows, from which each test builds an
 * outline. The results are compared as indented names or as element keys.
 */
import { expect, test } from 'vitest'
import { doorsOf, groupedOutline, type ListedModel, type ModelTreeNode, type Outline, wholeOutline } from './outline'

/**
 * Padding to 36 characters makes the ID count as a group, since IDs shorter than 20 are taken for
 * elements.
 */
const group = (name: string) => name.padEnd(36, '-')
/** Creates rows in the server's format from paths of storey, types and element. Numbers are elements. */
function rowsOf(...paths: string[]): ModelTreeNode[] {
  const rows = new Map<string, ModelTreeNode>()
  for (const path of paths) {
    const names = path.split('/')
    for (const [level, name] of names.entries()) {
      // A group's ID contains its whole path, so "墙" in two storeys gives two rows. An element's
      // ID is its number alone, so a number must not occur twice in one model.
      const idOf = (depth: number) =>
        /^\d+$/.test(names[depth] ?? '') ? (names[depth] as string) : group(names.slice(0, depth + 1).join('/'))
      rows.set(idOf(level), { glid: idOf(level), pGlid: level ? idOf(level - 1) : '0', name, level })
    }
  }
  return [...rows.values()]
}
const tower: ListedModel = { tag: 'tag0', name: '塔楼', rows: rowsOf('12层/墙/1', '夹层/墙/2', '-2层/柱/3', '2层/墙/4', '-1层/墙/5') }
const house: ListedModel = { tag: 'tag2', name: '门卫', rows: rowsOf('2层/墙/1', '2层/门/4') }

const textOf = ({ nodes }: Outline) => nodes.map(({ name, depth }) => ' '.repeat(depth) + name)
const hiddenBy = (outline: Outline, ...names: string[]) => outline.hiddenBy(place => names.includes(outline.nodes[place]?.name ?? ''))

test('storeys are sorted from the lowest up, and those without a number are last', () => {
  const outline = wholeOutline([tower])
  expect(outline.nodes.filter(({ depth }) => depth === 2).map(({ name }) => name)).toEqual(['-2层', '-1层', '2层', '12层', '夹层'])
  expect(textOf(wholeOutline([house]))).toEqual(['场景', ' 门卫', '  2层', '   墙', '    1', '   门', '    4'])
  expect(hiddenBy(outline, '3', '4')).toEqual(['tag0_3', 'tag0_4'])
})

test('storeys and types with the same name are grouped across all models', () => {
  const outline = groupedOutline([tower, house])
  // "柱" precedes "墙" because types appear in the order of the sorted storeys, and -2层 has only
  // "柱".
  expect(textOf(outline).slice(0, 11)).toEqual([
    '场景',
    ' 塔楼',
    '  楼层',
    '   -2层',
    '   -1层',
    '   2层',
    '   12层',
    '   夹层',
    '  族',
    '   柱',
    '   墙'
  ])
  expect(hiddenBy(outline, '2层').toSorted()).toEqual(['tag0_4', 'tag2_1', 'tag2_4'])
  expect(hiddenBy(outline, '门', '柱').toSorted()).toEqual(['tag0_3', 'tag2_4'])
})

test('rows with a missing parent, or with themselves as the parent, are still listed', () => {
  const lost = { glid: '7', pGlid: group('gone'), name: '失踪', level: 4 }
  // If this row were put below itself, it couldn't be reached from the root and would vanish.
  const own = { glid: group('own'), pGlid: group('own'), name: '自身', level: 0 }
  expect(textOf(wholeOutline([{ ...house, rows: [lost, own] }]))).toEqual(['场景', ' 门卫', '  失踪', '  自身'])
})

test('elements below a group of doors count as doors', () => {
  // Only names that end in "门" count, at any level above the element: "门" covers 1 through its
  // subgroup, but "门窗" doesn't cover 4.
  const rows = rowsOf('1层/门/单扇平开/1', '1层/墙/砖墙/2', '2层/围护/防火门/3', '2层/门窗/窗/4')
  expect(doorsOf([{ tag: 'tag1', name: '门卫', rows }])).toEqual(['tag1_1', 'tag1_3'])
})
