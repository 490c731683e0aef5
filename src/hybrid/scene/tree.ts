/** The directory tree in use: what is ticked in it stays in sight. */
import { computed, ref, shallowRef } from 'vue'
import type { SelectedElement } from './elements'
import type { Filter } from './filter'
import type { Models } from './models'
import { doorsOf, groupedOutline, type ListedModel, type ModelTreeNode, type Node, wholeOutline } from './outline'

/** 1 goes down to single elements, 2 stops at storeys and types. */
export type TreeKind = 1 | 2

const outlines = { 1: wholeOutline, 2: groupedOutline }

export interface TreeRow {
  /** Its place in the outline. */
  place: number
  node: Node
  isParent: boolean
  isOpen: boolean
  /** How much of what lies below is ticked. */
  shown: 'all' | 'some' | 'none'
}

export type Tree = ReturnType<typeof createTree>

export function createTree(models: Models, filter: Filter) {
  const kind = ref<TreeKind>(1)
  const listed = shallowRef<readonly ListedModel[]>([])
  const outline = computed(() => outlines[kind.value](listed.value))
  const opened = shallowRef<ReadonlySet<number>>(new Set())
  /** By place, 1 where the node isn't ticked. Only leaves count. */
  const off = shallowRef(new Uint8Array())

  /** How many leaves stand before each place, and how many of these are ticked: the difference of two tells what lies between them. */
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

  const tree = {
    kind,
    rows,
    /** Whether the trees have come. */
    isFilled: computed(() => listed.value.length > 0),
    doors: (): string[] => doorsOf(listed.value),

    /** Everything ticked, and the scene open. */
    renew(): void {
      opened.value = new Set([0])
      apply(new Uint8Array(outline.value.nodes.length))
    },

    use(next: TreeKind): void {
      kind.value = next
      tree.renew()
    },

    /** Takes the trees of the open models, by model, as the server lists them. */
    fill(trees: ReadonlyMap<string, readonly ModelTreeNode[]>): void {
      listed.value = models.list.value.flatMap(({ ID, tag, Name }) => {
        const rows = trees.get(ID)
        return rows ? [{ tag, name: Name, rows }] : []
      })
      tree.renew()
    },

    open({ place }: TreeRow): void {
      const next = new Set(opened.value)
      if (!next.delete(place)) next.add(place)
      opened.value = next
    },

    /** Ticks a node with all below it, or unticks it while anything there is ticked. */
    tick({ place, node, shown }: TreeRow): void {
      const { nodes } = outline.value
      const next = off.value.slice()
      const value = shown === 'none' ? 0 : 1
      next.fill(value, place, node.end)
      const ties = new Set(nodes.slice(place, node.end).flatMap(({ tie }) => tie ?? []))
      if (ties.size) for (const [other, { tie }] of nodes.entries()) if (tie && ties.has(tie)) next[other] = value
      apply(next)
    },

    /** The elements that the tree leaves in sight, so that a record can be linked to them. */
    GetFilteredComponent(): SelectedElement[] {
      const left = new Set(hidden())
      const all = outline.value.hiddenBy(() => true)
      return all.flatMap(key => (left.has(key) ? [] : (models.elementOf(key) ?? [])))
    }
  }
  return tree
}
