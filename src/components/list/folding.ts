/** Converts a tree into a list of its visible rows. Collapsing a row keeps the state of the rows below it. */
import { type ComputedRef, computed, reactive } from 'vue'
import { toggleEntry } from '@/common/lists'
import type { TreeNode } from '@/common/trees'

interface FoldedRow<T> {
  row: TreeNode<T>
  /** 0 for the root rows */
  level: number
  /** Number in the outline, such as "1.2.1" */
  no: string
  /** `undefined` if the row has no children */
  open?: boolean
}
interface Folding<T> {
  rows: ComputedRef<FoldedRow<T>[]>
  turn(id: string): void
  depth: ComputedRef<number>
  /** Expands all rows above a level, and collapses the others. */
  openTo(level: number): void
}

export function useFolding<T extends { ID: string }>(roots: () => readonly TreeNode<T>[]): Folding<T> {
  const opened = reactive(new Set<string>())
  const walk = (nodes: readonly TreeNode<T>[], isOpen: (id: string) => boolean, level = 0, above = ''): FoldedRow<T>[] =>
    nodes.flatMap((row, i) => {
      const folded: FoldedRow<T> = { row, level, no: `${above}${i + 1}` }
      if (!row.children.length) return [folded]
      const open = isOpen(row.ID)
      return [{ ...folded, open }, ...(open ? walk(row.children, isOpen, level + 1, `${folded.no}.`) : [])]
    })
  const whole = () => walk(roots(), () => true)
  return {
    rows: computed(() => walk(roots(), id => opened.has(id))),
    turn: id => toggleEntry(opened, id),
    depth: computed(() => Math.max(0, ...whole().map(({ level }) => level + 1))),
    openTo(wanted) {
      opened.clear()
      for (const { row, level } of whole()) if (level + 1 < wanted) opened.add(row.ID)
    }
  }
}
