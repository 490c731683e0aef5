/** The two directory trees of the open models, as flat lists in which the descendants follow their node. */

/** A row of a model's tree from the server */
export interface ModelTreeNode {
  glid: string
  /** "0" for the root nodes */
  pGlid: string
  name: string
  /** 0 for storeys */
  level: number
}
export interface ListedModel {
  tag: string
  name: string
  rows: readonly ModelTreeNode[]
}

export interface Node {
  name: string
  depth: number
  /** Index after the last descendant */
  end: number
  /** Key of the element; missing for groups */
  key?: string
  /** Nodes with the same `tie` contain the same elements and are ticked together. */
  tie?: string
}

export interface Outline {
  nodes: readonly Node[]
  /** Returns the keys of all elements that are hidden if the nodes at some indexes are unticked. */
  hiddenBy(isOff: (place: number) => boolean): string[]
}

/** Groups have longer IDs than elements. */
const isElement = ({ glid }: ModelTreeNode): boolean => glid.length < 20

/** Returns the number in a storey's name, negative below ground. Storeys without a number come last. */
function floorNumber(name: string): number {
  const [, below, number] = /(-*)(\d+)层/.exec(name) ?? []
  return number === undefined ? 1000 : Number(number) * (below ? -1 : 1)
}

interface Branch {
  row: ModelTreeNode
  below: Branch[]
}

/** Converts a model's rows into a tree, with the lowest storey first. Rows with an unknown parent become root nodes. */
function treeOf(rows: readonly ModelTreeNode[]): Branch[] {
  const branches = rows
    .map(row => ({ branch: { row, below: [] as Branch[] }, number: floorNumber(row.name) }))
    .sort((a, b) => a.number - b.number)
    .map(({ branch }) => branch)
  const byID = new Map(branches.map(branch => [branch.row.glid, branch]))
  const top: Branch[] = []
  for (const branch of branches) {
    const above = byID.get(branch.row.pGlid)
    if (above && above !== branch) above.below.push(branch)
    else top.push(branch)
  }
  return top
}

/** Writes nodes into a flat list, and sets the `end` of each. */
function createWriter() {
  const nodes: Node[] = []
  function write(depth: number, node: Omit<Node, 'depth' | 'end'>, below: () => void = () => {}): void {
    const written: Node = { ...node, depth, end: 0 }
    nodes.push(written)
    below()
    written.end = nodes.length
  }
  return { nodes, write }
}

/** The tree with all elements: scene, models, storeys, groups, elements. */
export function wholeOutline(models: readonly ListedModel[]): Outline {
  const { nodes, write } = createWriter()
  write(0, { name: '场景' }, () => {
    for (const { tag, name, rows } of models) {
      const add = (depth: number, { row, below }: Branch): void =>
        write(depth, { name: row.name, ...(isElement(row) && { key: `${tag}_${row.glid}` }) }, () => {
          for (const branch of below) add(depth + 1, branch)
        })
      write(1, { name }, () => {
        for (const branch of treeOf(rows)) add(2, branch)
      })
    }
  })
  return { nodes, hiddenBy: isOff => nodes.flatMap(({ key }, place) => (key && isOff(place) ? key : [])) }
}

/**
 * The tree without elements: scene, models, and the storeys and types of each. Nodes with the same name are ticked together in all models.
 */
export function groupedOutline(models: readonly ListedModel[]): Outline {
  const { nodes, write } = createWriter()
  const elements: { key: string; ties: [floor: string, group: string] }[] = []
  const floorTie = (name: string): string => `floor ${name}`
  const groupTie = (name: string): string => `group ${name}`

  function collect(tag: string, { row, below }: Branch, floor: string, group: string): void {
    if (isElement(row)) elements.push({ key: `${tag}_${row.glid}`, ties: [floorTie(floor), groupTie(group)] })
    for (const branch of below) collect(tag, branch, floor, row.name)
  }

  /** Adds the groups of a level. Groups with the same name are merged, and elements are left out. */
  function addGroups(depth: number, branches: readonly Branch[]): void {
    const byName = new Map<string, Branch[]>()
    for (const branch of branches) {
      if (isElement(branch.row)) continue
      const same = byName.get(branch.row.name)
      if (same) same.push(...branch.below)
      else byName.set(branch.row.name, [...branch.below])
    }
    for (const [name, below] of byName) {
      write(depth, { name, ...(below.some(({ row }) => isElement(row)) && { tie: groupTie(name) }) }, () => addGroups(depth + 1, below))
    }
  }

  write(0, { name: '场景' }, () => {
    for (const { tag, name, rows } of models) {
      const floors = treeOf(rows)
      for (const floor of floors) collect(tag, floor, floor.row.name, floor.row.name)
      write(1, { name }, () => {
        write(2, { name: '楼层' }, () => {
          for (const { row } of floors) write(3, { name: row.name, tie: floorTie(row.name) })
        })
        write(2, { name: '族' }, () =>
          addGroups(
            3,
            floors.flatMap(({ below }) => below)
          )
        )
      })
    }
  })

  return {
    nodes,
    hiddenBy(isOff) {
      const off = new Set(nodes.flatMap(({ tie }, place) => (tie && isOff(place) ? tie : [])))
      return elements.flatMap(({ key, ties }) => (ties.some(tie => off.has(tie)) ? key : []))
    }
  }
}

/**
 * Returns the keys of all doors, which are the elements in a category or family with such a name. The walking figure passes through them.
 */
export function doorsOf(models: readonly ListedModel[]): string[] {
  const below = (tag: string, { row, below: parts }: Branch, isDoor: boolean): string[] =>
    isElement(row) ? (isDoor ? [`${tag}_${row.glid}`] : []) : parts.flatMap(part => below(tag, part, isDoor || row.name.endsWith('门')))
  return models.flatMap(({ tag, rows }) => treeOf(rows).flatMap(branch => below(tag, branch, false)))
}
