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

test('a node follows what lies under it, and takes it along', () => {
  const tree = grow()
  const stateOf = (name: string) => tree.rows.value.filter(({ key }) => key === name).map(tree.tickOf)[0]

  tick(tree, '土建组')
  expect([stateOf('全部'), stateOf('监理部'), stateOf('机电组')]).toEqual(['part', 'part', 'none'])
  tick(tree, '机电组')
  expect([stateOf('全部'), stateOf('监理部')]).toEqual(['part', 'full'])
  expect(names(tree.chosen())).toBe('监理部 土建组 机电组')

  tick(tree, '全部')
  expect(tree.allChosen()).toBe(true)
  tick(tree, '结构')
  expect([stateOf('全部'), stateOf('设计院'), stateOf('土建')]).toEqual(['part', 'part', 'full'])
})

test.each<[string, Partial<TreeOptions<Named>>, string[], string]>([
  ['a department stands for all in it', { ticked: ['监理部'] }, [], '监理部 土建组 机电组'],
  ['a department named with some of its groups stands for these', { ticked: ['监理部', '土建组'] }, [], '土建组'],
  ['of a single choice the last stays', { single: true, ticked: ['监理部'] }, ['结构', '业主'], '业主'],
  ['what cannot be chosen is passed over', { tickable: (_, isLeaf) => isLeaf }, ['土建组', '机电组'], '土建组 机电组']
])('%s', (_, options, taps, chosen) => {
  const tree = grow(options)
  for (const name of taps) tick(tree, name)
  expect(names(tree.chosen())).toBe(chosen)
})

test('a search leaves what it finds in its place, closed nodes included, and gives all back', () => {
  const tree = grow({ open: false })
  expect(names(tree.rows.value)).toBe('全部')
  tree.search('土建')
  expect(names(tree.rows.value)).toBe('全部 监理部 土建组 设计院 土建')
  tree.search('监理')
  expect(names(tree.rows.value)).toBe('全部 监理部 土建组 机电组')
  tree.search('全部')
  expect(tree.rows.value).toEqual([])
  tree.search('')
  expect(names(tree.rows.value)).toBe('全部 监理部 土建组 机电组 设计院 结构 土建 业主')
})
