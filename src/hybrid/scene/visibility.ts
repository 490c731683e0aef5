/** Shows, hides and fades whole models, and elements that a record names. */

import type { ElementName } from '@/common/elements'
import type { Engine } from '../engine/engine'
import { type Given, listOf } from './elements'
import type { Models } from './models'

export const createVisibility = ({ commands }: Engine, models: Models) => ({
  /** Shows nothing but these elements. */
  SetElementVisibleAll(given: Given<ElementName>): void {
    commands.ResetAllElement()
    // No element has this number, so that an empty list leaves nothing.
    commands.FilterElements(models.keysOf(listOf(given)) || '-1', true)
  },

  SetModelElementVisible(given: Given<ElementName>, visible: boolean): void {
    const keys = models.keysOf(listOf(given))
    if (keys) commands.SetElementVisible(keys, visible)
  },

  SetAllModelVisible(visible = false): void {
    for (const { tag } of models.list.value) commands.SetModelVisible(tag, visible)
  },

  TransparencyAllComponent(alpha = 0.1): void {
    for (const { tag } of models.list.value) commands.SetModelAlpha(tag, alpha)
  }
})
