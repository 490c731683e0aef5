/** The current directory tree. Its unticked elements are hidden. */
import { computed, ref, shallowRef } from 'vue'
import type { SelectedElement } from './elements'
import type { Filter } from './filter'
import type { Models } from './models'
import { doorsOf, groupedOutline, type ListedModel, type ModelTreeNode, type Node, wholeOutline } from './outline'
import type { Selection } from './selection'

/** 1 includes single elements, 2 only storeys and types. */
export type TreeKind = 1 | 2

const outlines = { 1: wholeOutline, 2: groupedOutline }

export interface TreeRow {
  /** Index in the outline */
  place: number
  node: Node
  isParent: boolean
  isOpen: boolean
  /** Whether all, some or none of the descendants are ticked. */
  shown: 'all' | 'some' | 'none'
}

export type Tree = ReturnType<typeof createTree>

export function createTree(models: Models, filter: Filter, selection: Selection) {
  const kind = ref<TreeKind>(1)
  const listed = shallowRef<readonly ListedModel[]>([])
  const outline = computed(() => outlines[kind.value](listed.value))
  const opened = shallowRef<ReadonlySet<number>>(new Set())
  /** For each index, 1 if the node is unticked. Only the values of leaves count. */
  const off = shallowRef(new Uint8Array())

  /** Number of leaves, and of ticked leaves, before each index. The difference of two values is the number between them. */
  const sums = computed(() => {
    const { nodes } = outline.value
    const leaves = new Uint32Array(nodes.length + 1)
    const ticked = new Uint32Array(nodes.length + 1)
    for (const [place, { end }] of nodes.entries()) {
      const isLeaf = end === place + 1
      leaves[place + 1] = (leaves[place] as number) + Number(isLeaf)
      ticked[place + 1] = (ticked[place] as number) + Number(isLeaf && !off.value[place])
    }
    return { leaves, ticked }
  })
  function shownBelow(place: number, { end }: Node): TreeRow['shown'] {
    const count = (list: Uint32Array): number => (list[end] as number) - (list[place] as number)
    const ticked = count(sums.value.ticked)
    if (!ticked) return 'none'
    return ticked === count(sums.value.leaves) ? 'all' : 'some'
  }

  const rows = computed(() => {
    const { nodes } = outline.value
    const found: TreeRow[] = []
    for (let place = 0; place < nodes.length; ) {
      const node = nodes[place] as Node
      const isOpen = opened.value.has(place)
      found.push({ place, node, isParent: node.end > place + 1, isOpen, shown: shownBelow(place, node) })
      place = isOpen ? place + 1 : node.end
    }
    return found
  })

  const hidden = (): string[] => outline.value.hiddenBy(place => off.value[place] === 1)

  function apply(next: Uint8Array<ArrayBuffer>): void {
    off.value = next
    filter.reset()
    filter.hide(hidden().join('#'))
  }

  /** Ticks all nodes, and expands only the scene, and its model if there is only one. */
  function restart(): void {
    opened.value = new Set(listed.value.length === 1 ? [0, 1] : [0])
    off.value = new Uint8Array(outline.value.nodes.length)
  }

  const tree = {
    kind,
    rows,
    /** Whether the trees are loaded. */
    isFilled: computed(() => listed.value.length > 0),
    doors: (): string[] => doorsOf(listed.value),

    /** Shows all elements, with all nodes ticked. */
    renew(): void {
      restart()
      apply(off.value)
    },

    use(next: TreeKind): void {
      kind.value = next
      tree.renew()
    },

    /** Sets the trees of the open models, by model ID. Highlighted elements stay, unless the previous trees have hidden some. */
    fill(trees: ReadonlyMap<string, readonly ModelTreeNode[]>): void {
      const isFiltered = off.value.includes(1)
      listed.value = models.list.value.flatMap(({ ID, tag, Name }) => {
        const rows = trees.get(ID)
        return rows ? [{ tag, name: Name, rows }] : []
      })
      if (isFiltered) tree.renew()
      else restart()
    },

    open({ place }: TreeRow): void {
      const next = new Set(opened.value)
      if (!next.delete(place)) next.add(place)
      opened.value = next
    },

    /** Ticks a node with all its descendants, or unticks them if any is ticked. */
    tick({ place, node, shown }: TreeRow): void {
      const { nodes } = outline.value
      const next = off.value.slice()
      const value = shown === 'none' ? 0 : 1
      next.fill(value, place, node.end)
      const ties = new Set(nodes.slice(place, node.end).flatMap(({ tie }) => tie ?? []))
      if (ties.size) for (const [other, { tie }] of nodes.entries()) if (tie && ties.has(tie)) next[other] = value
      apply(next)
    },

    /** Returns the elements that are ticked, in the format of records. */
    GetFilteredComponent(): SelectedElement[] {
      const left = new Set(hidden())
      const all = outline.value.hiddenBy(() => true)
      return selection.withView(all.flatMap(key => (left.has(key) ? [] : (models.elementOf(key) ?? []))))
    }
  }
  return tree
}
