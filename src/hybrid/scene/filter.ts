/** Hides the elements that are unticked in the directory tree. Resetting colours doesn't change this filter. */
import type { Engine } from '../engine/engine'

export type Filter = ReturnType<typeof createFilter>

export function createFilter({ commands }: Engine) {
  /** Keys of the hidden elements */
  let hidden = ''
  let isLifted = false

  function clearMarks(): void {
    commands.ClearHighLight()
    commands.ResetAllElement()
  }

  return {
    /** Whether all elements are shown until the next `reset`. */
    isLifted: (): boolean => isLifted,

    /** Hides these elements, and shows those that were hidden before. */
    hide(keys: string): void {
      hidden = keys
      isLifted = false
      commands.FilterElements(hidden)
    },

    /** Resets the colour and opacity of all elements, and shows those that the tree doesn't hide. */
    reset(): void {
      clearMarks()
      if (isLifted) this.hide(hidden)
    },

    /** Resets the elements, and shows all of them until the next `reset`. */
    lift(): void {
      clearMarks()
      commands.FilterElements('')
      isLifted = true
    },

    /** Resets the elements, and hides all others until the next `hide` or `lift`. */
    showOnly(keys: string): void {
      clearMarks()
      // No element has the ID -1, so an empty list hides everything.
      commands.FilterElements(keys || '-1', true)
      isLifted = false
    }
  }
}
