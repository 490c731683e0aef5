/**
 * A tree as one list from top to bottom, so that ten thousand nodes cost no more than the few in view.
 * A node's descendants are those between it and its `end`.
 */
import { computed, shallowRef, triggerRef } from 'vue'

export interface Node<T> {
  readonly record: T
  readonly key: string
  readonly label: string
  readonly level: number
  /** The index of the node in the list, and that of its parent, or -1. */
  readonly at: number
  readonly parent: number
  /** The index after its last descendant. */
  end: number
}
export type Tick = 'none' | 'part' | 'full'
const tickNames: Tick[] = ['none', 'part', 'full']
const part = 1
const full = 2

export interface TreeOptions<T> {
  keyOf(record: T): string
  labelOf(record: T): string
  /** Whether a record can be chosen at all. */
  tickable?(record: T, leaf: boolean): boolean
  /** At most one node can be selected. */
  single?: boolean
  /** The initially selected keys. */
  ticked?: readonly string[]
  open?: boolean
}

const childrenOf = <T extends object>(record: T): readonly T[] => (record as { children?: readonly T[] | null }).children ?? []
const isLeaf = ({ at, end }: Node<unknown>): boolean => end === at + 1

function flatten<T extends object>(roots: readonly T[], { keyOf, labelOf }: TreeOptions<T>): Node<T>[] {
  const nodes: Node<T>[] = []
  function add(records: readonly T[], parent: number, level: number) {
    for (const record of records) {
      const node = { record, key: keyOf(record), label: labelOf(record), level, at: nodes.length, parent, end: 0 }
      nodes.push(node)
      add(childrenOf(record), node.at, level + 1)
      node.end = nodes.length
    }
  }
  add(roots, -1, 1)
  return nodes
}

export function growTree<T extends object>(roots: readonly T[], options: TreeOptions<T>) {
  const { single = false, ticked = [], open = false, tickable = () => true } = options
  const nodes = flatten(roots, options)
  const upwards = [...nodes].reverse()
  const free = Uint8Array.from(nodes, node => Number(tickable(node.record, isLeaf(node))))
  const ticks = shallowRef(new Uint8Array(nodes.length))
  const opened = shallowRef(new Uint8Array(nodes.length).fill(Number(open)))
  /** The nodes that match the search. */
  const matching = shallowRef(new Uint8Array(nodes.length).fill(1))

  function openAbove({ parent }: Node<T>): void {
    for (let node = nodes[parent]; node; node = nodes[node.parent]) opened.value[node.at] = matching.value[node.at] = 1
  }

  /** The nodes that are chosen themselves. The state of the others follows from those below them. */
  const own = new Uint8Array(nodes.length)
  /** How many of them are below each node. */
  const choices = new Uint32Array(nodes.length)
  for (const { at, parent } of upwards) {
    own[at] = free[at] && !choices[at] ? 1 : 0
    if (parent >= 0) choices[parent] = (choices[parent] ?? 0) + (choices[at] ?? 0) + (own[at] ?? 0)
  }

  /** The state of a parent depends on its children: ticked if all are, partly ticked if some are. */
  function settle(): void {
    const chosen = new Uint32Array(nodes.length)
    for (const { at, parent } of upwards) {
      const on = chosen[at] ?? 0
      if (free[at] && choices[at]) ticks.value[at] = on === choices[at] ? full : on ? part : 0
      if (parent >= 0) chosen[parent] = (chosen[parent] ?? 0) + on + (own[at] && ticks.value[at] ? 1 : 0)
    }
  }

  type Range = Pick<Node<T>, 'at' | 'end'>
  const whole: Range = { at: 0, end: nodes.length }
  /** Sets a node and its descendants. Those that a search hides stay as they are. */
  function set({ at, end }: Range, tick: number): void {
    if (single) ticks.value.fill(0)
    for (let i = at; i < (single ? at + 1 : end); i++) if (matching.value[i]) ticks.value[i] = free[i] ? tick : 0
  }
  /** Whether all nodes are ticked that `set` would tick. */
  function isSet({ at, end }: Range): boolean {
    const offered = nodes.slice(at, end).filter(node => own[node.at] && matching.value[node.at])
    return offered.length > 0 && offered.every(node => ticks.value[node.at] === full)
  }

  // From the bottom up: a node that is stored with some of its descendants selects only these.
  const wanted = new Set(ticked)
  for (const node of upwards) {
    if (!wanted.has(node.key) || !free[node.at] || ticks.value.subarray(node.at, node.end).some(Boolean)) continue
    set(node, full)
    openAbove(node)
  }
  if (!single) settle()

  return {
    /** The visible rows, without the children of closed nodes, and without those that don't match the search. */
    rows: computed(() => {
      const shown: Node<T>[] = []
      for (let node = nodes[0]; node; ) {
        const visible = matching.value[node.at]
        if (visible) shown.push(node)
        node = nodes[visible && opened.value[node.at] ? node.at + 1 : node.end]
      }
      return shown
    }),
    isLeaf,
    isOpen: ({ at }: Node<T>): boolean => opened.value[at] === 1,
    isFree: ({ at }: Node<T>): boolean => free[at] === 1,
    tickOf: ({ at }: Node<T>): Tick => tickNames[ticks.value[at] ?? 0] ?? 'none',
    find: (key: string) => nodes.find(node => node.key === key),
    chosen: () => nodes.filter(({ at }) => ticks.value[at] === full),
    /** Whether everything is chosen that the search shows. */
    allChosen: () => isSet(whole),

    toggle({ at }: Node<T>, on = !opened.value[at]): void {
      opened.value[at] = Number(on)
      triggerRef(opened)
    },
    tick(node: Node<T>): void {
      set(node, single || !isSet(node) ? full : 0)
      if (!single) settle()
      triggerRef(ticks)
    },
    /** Ticks or unticks what the search shows. */
    tickAll(on: boolean): void {
      set(whole, on ? full : 0)
      settle()
      triggerRef(ticks)
    },
    /** Shows only the nodes whose label contains the text, with their parents and children. Returns their number. */
    search(word: string): number {
      const text = word.trim().toLowerCase()
      matching.value.fill(text ? 0 : 1)
      // A root that contains everything is a heading, and never a search result.
      const heading = nodes.length > 1 && nodes[0]?.end === nodes.length
      let until = 0
      let found = text ? 0 : nodes.length
      for (const node of text ? nodes.slice(Number(heading)) : []) {
        if (node.label.toLowerCase().includes(text)) {
          found++
          until = Math.max(until, node.end)
          openAbove(node)
        }
        if (node.at < until) matching.value[node.at] = 1
      }
      triggerRef(matching)
      triggerRef(opened)
      return found
    }
  }
}
