/** The elements that the directory tree leaves visible. It holds through every reset of colours. */
import type { Engine } from '../engine/engine'

export type Filter = ReturnType<typeof createFilter>

export function createFilter({ commands }: Engine) {
  /** Keys of the elements that are left out. */
  let hidden = ''
  let isLifted = false

  return {
    /** Leaves elements out, and all others in. */
    hide(keys: string): void {
      hidden = keys
      isLifted = false
      commands.FilterElements(hidden)
    },

    /** Every element back to its own colour and opacity, and in sight unless the tree leaves it out. */
    reset(): void {
      commands.ClearHighLight()
      commands.ResetAllElement()
      if (isLifted) this.hide(hidden)
    },

    /** Resets too, and shows everything until the next reset. */
    lift(): void {
      commands.ResetAllElement()
      commands.FilterElements('')
      isLifted = true
    }
  }
}
