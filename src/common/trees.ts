/** Converts the server's flat lists, whose rows contain the ID of their parent, to trees. Circular parents don't cause endless loops. */
import { parseList } from '@/entities/json'

type Row = Record<string, unknown>

/** Returns a function that returns the items with a key. For a missing key there are none: a row without an ID has no rows below it. */
export function groupBy<T>(list: readonly T[], key: (item: T) => unknown): (wanted: unknown) => T[] {
  const groups = new Map<string, T[]>()
  for (const item of list) {
    const group = groups.get(String(key(item)))
    if (group) group.push(item)
    else groups.set(String(key(item)), [item])
  }
  return wanted => (wanted == null ? undefined : groups.get(String(wanted))) ?? []
}

/** Returns the number of descendants of a row. */
export function countBelow<T extends { ID: string }>(list: readonly T[], id: string, parentOf: (row: T) => string | undefined): number {
  const ids = new Set([id])
  // The loop also visits the IDs that it adds.
  for (const parent of ids) for (const row of list) if (parentOf(row) === parent) ids.add(row.ID)
  return ids.size - 1
}

/** A copy of the row with the rows below it. */
export type TreeNode<T> = T & { children: TreeNode<T>[] }

/**
 * Returns the roots of a tree. A row whose parent isn't in the list is also a root. In mode 1, `parentKey` is the field with the parent's
 * ID; otherwise, the row contains its parent in `Parent`.
 */
export function treeClassList<T extends object>(list: readonly T[], idKey = 'ID', parentKey = 'Parent_ID', mode = 1): TreeNode<T>[] {
  // Plain objects instead of maps, because they sort numeric keys. A later row replaces an earlier one with the same key.
  const nodes: Record<string, TreeNode<T>> = Object.create(null)
  const roots: typeof nodes = Object.create(null)
  for (const [i, row] of list.entries()) {
    nodes[String((row as Row)[idKey] ?? `row ${i}`)] = { ...row, children: [...(((row as Row).children as TreeNode<T>[]) ?? [])] }
  }
  for (const [key, node] of Object.entries(nodes)) {
    const { ID, Parent, [parentKey]: parent } = node as Row
    const parentID = mode === 1 ? parent : (Parent as Row | null)?.ID
    const above = parentID == null ? undefined : nodes[String(parentID)]
    if (above) above.children.push(node)
    else roots[String(ID ?? key)] = node
  }
  return Object.values(roots)
}

/** The fields that `treeTableList` adds to a record. */
export interface TreeRow {
  ID: string
  ParentID: string | null
  state: { opened: boolean; visiable: boolean; level: number }
  /** 1, 2, 3; below them "1.1", "1.1.1". */
  SortNum: number | string
}

/** Returns the rows of a tree table from top to bottom. Rows whose parent is missing are left out. */
export function treeTableList<T extends object>(
  list: readonly T[],
  idKey = 'ID',
  parentKey = 'ParentID',
  root?: string | number,
  expand = false
): (T & TreeRow)[] {
  const isRoot = (parent: unknown) => (root === undefined ? parent == null : String(parent) === String(root)) || String(parent) === '-1'
  const below = groupBy(list, row => (row as Row)[parentKey])
  const rows = new Set<T & TreeRow>()

  function place(records: readonly T[], parent?: TreeRow): void {
    for (const [i, record] of records.entries()) {
      const row = record as T & TreeRow
      if (rows.has(row)) continue
      row.ID = (record as Row)[idKey] as string
      row.ParentID = (record as Row)[parentKey] as string | null
      row.state ??= parent
        ? { opened: false, visiable: expand || parent.state.opened, level: parent.state.level + 1 }
        : { opened: expand, visiable: true, level: 1 }
      row.SortNum = parent ? `${parent.SortNum}.${i + 1}` : i + 1
      rows.add(row)
      place(below(row.ID), row)
    }
  }
  place(list.filter(record => isRoot((record as Row)[parentKey])))
  return [...rows]
}

/** Returns the nodes of a tree in one list, parents before their children. */
export const flattenTree = <T extends { children?: readonly T[] }>(nodes: readonly T[]): T[] =>
  nodes.flatMap(node => [node, ...flattenTree(node.children ?? [])])

interface FileClass {
  ID: string
  Parent?: unknown
  Children?: { ID: string }[] | null
  AnnexFile?: unknown
}
interface ClassFile {
  ID: string
  ProjectFileClass?: { ID: string } | null
  AnnexFile?: unknown
}
type FolderNode<T> = T & { children?: FolderNode<T>[] }

/**
 * Returns the tree of folders: in each folder first its files, then its subfolders. Files without a folder come last. Attachments are
 * parsed.
 */
export function buildMeun<C extends FileClass, F extends ClassFile = never>(
  classes: readonly C[],
  files: readonly F[] = []
): FolderNode<C | F>[] {
  const foldersByID = groupBy(classes, ({ ID }) => ID)
  const filesIn = groupBy(files, file => file.ProjectFileClass?.ID)
  const read = <T extends C | F>(item: T): T => {
    const attached = parseList(item.AnnexFile)
    return attached.length ? { ...item, AnnexFile: attached } : item
  }
  const build = (item: C, above: string[] = []): FolderNode<C | F> => {
    const path = [...above, item.ID]
    const folders = (item.Children ?? []).flatMap(({ ID }) => (path.includes(ID) ? [] : foldersByID(ID).slice(0, 1)))
    return { ...read(item), children: [...filesIn(item.ID).map(read), ...folders.map(folder => build(folder, path))] }
  }
  return [
    ...classes.filter(({ Parent }) => !Parent).map(item => build(item)),
    ...files.filter(file => !file.ProjectFileClass && parseList(file.AnnexFile).length).map(read)
  ]
}

type Numbered<T> = T & {
  /** The place in an outline: 1, "1.1", "1.2", 2. */
  No: number | string
}

/** Returns the items of a tree as one list from top to bottom, numbered like an outline. */
export function __tree<T extends object>(
  items: readonly T[],
  parent: Numbered<T> | null,
  list: readonly T[],
  isChild: (item: T, parent: T) => boolean
): Numbered<T>[] {
  return items.flatMap((item, i) => {
    const numbered = { ...item, No: parent ? `${parent.No}.${i + 1}` : i + 1 }
    const rest = list.filter(other => other !== item)
    const below = rest.filter(other => isChild(other, numbered))
    return [numbered, ...__tree(below, numbered, rest, isChild)]
  })
}

/** Returns a menu group with the entries of all levels in one list. */
export function SpliceListMenu<T extends { children?: T[] }>(group: T): T {
  const entries = group.children?.flatMap(child => (child.children?.length ? (SpliceListMenu(child).children ?? []) : child))
  return { ...group, children: entries }
}
