/*
 * Checks ticking, searching and opening in `growTree` on one small tree: a root with two
 * departments of two groups each, and a leaf beside them. Names serve as both keys and labels, so
 * they must be unique. Each `grow` starts with fresh ticks, open nodes and matches, but the steps
 * within a test build on each other, so their order counts.
 */
import { expect, test } from 'vitest'
import { growTree, type TreeOptions } from './tree'

interface Named {
  Name: string
  children?: Named[]
}
const leaf = (Name: string): Named => ({ Name })
const roots: Named[] = [
  {
    Name: '全部',
    children: [
      { Name: '监理部', children: [leaf('土建组'), leaf('机电组')] },
      { Name: '设计院', children: [leaf('结构'), leaf('土建')] },
      leaf('业主')
    ]
  }
]
const grow = (options: Partial<TreeOptions<Named>> = {}) =>
  growTree(roots, { keyOf: ({ Name }) => Name, labelOf: ({ Name }) => Name, open: true, ...options })

type Grown = ReturnType<typeof grow>
const tick = (tree: Grown, name: string) => {
  const node = tree.find(name)
  if (node) tree.tick(node)
}
const names = (nodes: { key: string }[]) => nodes.map(({ key }) => key).join(' ')

test('ticking a node ticks its children, and a node shows whether all its children are ticked', () => {
  const tree = grow()
  // Reads the state from the visible rows, so the node must not be in a closed parent.
  const stateOf = (name: string) => tree.rows.value.filter(({ key }) => key === name).map(tree.tickOf)[0]

  tick(tree, '土建组')
  expect([stateOf('全部'), stateOf('监理部'), stateOf('机电组')]).toEqual(['part', 'part', 'none'])
  tick(tree, '机电组')
  expect([stateOf('全部'), stateOf('监理部')]).toEqual(['part', 'full'])
  expect(names(tree.chosen())).toBe('监理部 土建组 机电组')

  tick(tree, '全部')
  expect(tree.allChosen()).toBe(true)
  // "结构" was ticked with the root, so this unticks it and leaves one of two groups.
  tick(tree, '结构')
  expect([stateOf('全部'), stateOf('设计院'), stateOf('土建')]).toEqual(['part', 'part', 'full'])
})

// The names in the third column are tapped in order. The result is in tree order.
test.each<[string, Partial<TreeOptions<Named>>, string[], string]>([
  ['ticking a department selects all its groups', { ticked: ['监理部'] }, [], '监理部 土建组 机电组'],
  ['a department that is stored with some of its groups selects only these', { ticked: ['监理部', '土建组'] }, [], '土建组'],
  ['a single choice keeps the last selection', { single: true, ticked: ['监理部'] }, ['结构', '业主'], '业主'],
  ["nodes that can't be ticked are skipped", { tickable: (_, isLeaf) => isLeaf }, ['土建组', '机电组'], '土建组 机电组']
])('%s', (_, options, taps, chosen) => {
  const tree = grow(options)
  for (const name of taps) tick(tree, name)
  expect(names(tree.chosen())).toBe(chosen)
})

test('during a search, only what it shows is ticked and unticked', () => {
  const tree = grow({ ticked: ['机电组', '业主'] })
  tree.search('土建')
  expect(tree.allChosen()).toBe(false)
  tree.tickAll(true)
  expect(tree.allChosen()).toBe(true)
  // "监理部" is full because its hidden group was already ticked. "设计院" is missing because its hidden
  // "结构" isn't ticked.
  expect(names(tree.chosen())).toBe('监理部 土建组 机电组 土建 业主')
  // The only group in view is ticked, so this unticks it, while the hidden "机电组" stays.
  tick(tree, '监理部')
  expect(names(tree.chosen())).toBe('机电组 土建 业主')
  tick(tree, '监理部')
  tree.tickAll(false)
  tree.search('')
  expect(names(tree.chosen())).toBe('机电组 业主')
})

test('a search shows matches below their parents, also in closed nodes, and clearing it shows all nodes', () => {
  const tree = grow({ open: false })
  expect(names(tree.rows.value)).toBe('全部')
  tree.search('土建')
  expect(names(tree.rows.value)).toBe('全部 监理部 土建组 设计院 土建')
  tree.search('监理')
  expect(names(tree.rows.value)).toBe('全部 监理部 土建组 机电组')
  tree.search('全部')
  expect(tree.rows.value).toEqual([])
  tree.search('')
  // The tree was grown closed, but the first search opened the parents of its matches, and
  // clearing the text doesn't close them.
  expect(names(tree.rows.value)).toBe('全部 监理部 土建组 机电组 设计院 结构 土建 业主')
})
