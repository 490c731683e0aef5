/*
 * Checks the conversions between flat lists and trees, often by drawing the result as text, where
 * `a(b)` means that b is below a. Some tests convert the same rows twice: `treeClassList` and
 * `buildMeun` work on copies, while `treeTableList` writes its fields into the records.
 */
import { expect, test } from 'vitest'
import { __tree, buildMeun, SpliceListMenu, treeClassList, treeTableList } from './trees'

interface Group {
  ID: string
  children?: Group[]
}

const drawn = (nodes: { ID: unknown; children?: unknown[] }[] = []): string =>
  nodes.map(({ ID, children }) => `${ID}${children?.length ? `(${drawn(children as typeof nodes)})` : ''}`).join(' ')

test('a list can be converted to a tree repeatedly, and rows without a parent are at its top', () => {
  const list = [
    { ID: 'a', Parent_ID: null },
    { ID: 'b', Parent_ID: 'a' },
    { ID: 'c', Parent_ID: 'x' }
  ]
  expect(drawn(treeClassList(list))).toBe('a(b) c')
  expect(drawn(treeClassList(list))).toBe('a(b) c')

  const nested = [{ ID: 10, Parent: null }, { ID: 2 }, { ID: 7, Parent: { ID: 10 } }]
  // The object that holds the nodes sorts integer keys, so 2 comes before 10 despite the order of
  // the list.
  expect(drawn(treeClassList(nested, 'ID', 'Parent_ID', 2))).toBe('2 10(7)')
  // A row that is its own parent lands in its own `children` and not among the roots, so nothing
  // is returned.
  expect(drawn(treeClassList([{ ID: 'a', Parent_ID: 'a' }]))).toBe('')
})

test('rows of a table are numbered, rows without a parent are left out, and open rows stay open', () => {
  const records = [
    { ID: 'R', ParentID: null },
    { ID: 'B', ParentID: 'A' },
    { ID: 'A', ParentID: 'R' },
    { ID: 'C', ParentID: 'R' },
    { ID: 'lost', ParentID: 'gone' },
    { ID: 'S', ParentID: '-1' }
  ]
  const seen = () => treeTableList(records).map(({ ID, SortNum, state }) => [ID, SortNum, state.level, state.visiable, state.opened])
  // Each row is followed by its descendants, so B comes after A despite the order of the records.
  // No root leads to `lost`, and a parent of -1 makes S a root.
  expect(seen()).toEqual([
    ['R', 1, 1, true, false],
    ['A', '1.1', 2, false, false],
    ['B', '1.1.1', 3, false, false],
    ['C', '1.2', 2, false, false],
    ['S', 2, 1, true, false]
  ])
  // The state lives in the record itself and `??=` doesn't replace it, so the next call finds the
  // row still open.
  Object.assign(treeTableList(records)[0]?.state ?? {}, { opened: true })
  expect(seen()[0]).toEqual(['R', 1, 1, true, true])
})

test('rows without an ID stand alone, and have no others below them', () => {
  const rows = () => [
    { ID: null, Parent_ID: null },
    { ID: null, Parent_ID: null },
    { ID: 'a', Parent_ID: null },
    { ID: 'b', Parent_ID: 'a' }
  ]
  expect(drawn(treeClassList(rows()))).toBe('null null a(b)')
  // Looking up a null ID gives no rows. Otherwise, the first row would get the other rows with a
  // null parent below it.
  expect(treeTableList(rows(), 'ID', 'Parent_ID').map(({ SortNum }) => SortNum)).toEqual([1, 2, 3, '3.1'])
})

test('a folder contains its files, then its subfolders, but never itself', () => {
  const classes = [
    { ID: 'top', Children: [{ ID: 'sub' }, { ID: 'gone' }] },
    { ID: 'sub', Parent: { ID: 'top' }, Children: [{ ID: 'top' }] }
  ]
  const files = [
    { ID: 'f1', ProjectFileClass: { ID: 'top' }, AnnexFile: '[{"FileID":"1"}]' },
    { ID: 'f2', ProjectFileClass: { ID: 'gone' }, AnnexFile: '[{"FileID":"2"}]' },
    { ID: 'f3', ProjectFileClass: null, AnnexFile: '[{"FileID":"3"}]' },
    { ID: 'f4', ProjectFileClass: null, AnnexFile: '[]' }
  ]
  const nodes = buildMeun(classes, files)
  // `gone` isn't among the folders, so f2 is left out with it, and f4 has no attachments. `sub`
  // skips `top`, which is already on its path.
  expect(drawn(nodes)).toBe('top(f1 sub) f3')
  expect(nodes.at(-1)).toMatchObject({ AnnexFile: [{ FileID: '3' }] })
  expect(drawn(buildMeun(classes, files))).toBe('top(f1 sub) f3')
})

test('an outline is numbered, and a group includes the entries of its subgroups', () => {
  const list = ['a', 'a1', 'a2', 'b', 'a11'].map(ID => ({ ID }))
  const isChild = (item: { ID: string }, parent: { ID: string }) => item.ID.slice(0, -1) === parent.ID
  const top = list.filter(({ ID }) => ID.length === 1)
  expect(__tree(top, null, list, isChild).map(({ ID, No }) => `${No} ${ID}`)).toEqual(['1 a', '1.1 a1', '1.1.1 a11', '1.2 a2', '2 b'])

  const group: Group = { ID: 'g', children: [{ ID: 'A', children: [{ ID: 'a1' }, { ID: 'a2' }] }, { ID: 'B' }] }
  // A is replaced by its entries, and B stays because it has none.
  expect(drawn([SpliceListMenu(group)])).toBe('g(a1 a2 B)')
})
