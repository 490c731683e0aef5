/** The server's flat lists, whose rows name their parent, as the pages draw them. Rows with an unknown or circular parent never loop. */
import { parseList } from '@/entities/json'

type Row = Record<string, unknown>

function groupBy<T>(list: readonly T[], key: (item: T) => unknown): (wanted: unknown) => T[] {
  const groups = new Map<string, T[]>()
  for (const item of list) {
    const group = groups.get(String(key(item)))
    if (group) group.push(item)
    else groups.set(String(key(item)), [item])
  }
  return wanted => groups.get(String(wanted)) ?? []
}

/** Returns the number of rows that lie below the one with this ID, on all levels. */
export function countBelow<T extends { ID: string }>(list: readonly T[], id: string, parentOf: (row: T) => string | undefined): number {
  const ids = new Set([id])
  for (const parent of ids) for (const row of list) if (parentOf(row) === parent) ids.add(row.ID)
  return ids.size - 1
}

/** A copy of the row with the rows below it. */
export type TreeNode<T> = T & { children: TreeNode<T>[] }

/**
 * The roots of a tree. A row whose parent isn't in the list is a root too.
 * In mode 1 the row holds its parent's key, otherwise the parent itself stands under `Parent`.
 */
export function treeClassList<T extends object>(list: readonly T[], idKey = 'ID', parentKey = 'Parent_ID', mode = 1): TreeNode<T>[] {
  // Plain objects, not maps: numbers among their keys come first and in order, and a later row takes the place of an equal one.
  const nodes: Record<string, TreeNode<T>> = Object.create(null)
  const roots: typeof nodes = Object.create(null)
  for (const row of list) {
    nodes[String((row as Row)[idKey])] = { ...row, children: [...(((row as Row).children as TreeNode<T>[]) ?? [])] }
  }
  for (const [key, node] of Object.entries(nodes)) {
    const { ID = key, Parent, [parentKey]: parent } = node as Row
    const above = nodes[String(mode === 1 ? parent : (Parent as Row | null)?.ID)]
    if (above) above.children.push(node)
    else roots[String(ID)] = node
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

/** Folders with their files, then their folders; files of no folder stand at the end. Files come with their attachments as lists. */
export function buildMeun<C extends FileClass, F extends ClassFile = never>(
  classes: readonly C[],
  files: readonly F[] = []
): FolderNode<C | F>[] {
  const named = groupBy(classes, ({ ID }) => ID)
  const filed = groupBy(files, file => file.ProjectFileClass?.ID)
  const read = <T extends C | F>(item: T): T => {
    const attached = parseList(item.AnnexFile)
    return attached.length ? { ...item, AnnexFile: attached } : item
  }
  const build = (item: C, above: string[] = []): FolderNode<C | F> => {
    const way = [...above, item.ID]
    const folders = (item.Children ?? []).flatMap(({ ID }) => (way.includes(ID) ? [] : named(ID).slice(0, 1)))
    return { ...read(item), children: [...filed(item.ID).map(read), ...folders.map(folder => build(folder, way))] }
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

/** A menu group whose entries, however deep they lay, are all its own. */
export function SpliceListMenu<T extends { children?: T[] }>(group: T): T {
  const entries = group.children?.flatMap(child => (child.children?.length ? (SpliceListMenu(child).children ?? []) : child))
  return { ...group, children: entries }
}
