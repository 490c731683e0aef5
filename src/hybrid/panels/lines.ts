/** How records of one kind stand in a list: what each line says, and what it opens to. */
import type { Fact } from '@/shapes/blocks/blocks'

export interface Lines<R> {
  title(record: R): string
  /** At the right: kind or state. */
  mark?(record: R): string
  /** What the line doesn't say already. */
  facts: readonly Fact<R>[]
}
