/** Shows, hides and fades whole models or single elements. */

import type { ElementName } from '@/common/elements'
import type { Engine } from '../engine/engine'
import { type Given, listOf } from './elements'
import type { Filter } from './filter'
import type { Models } from './models'

export const createVisibility = ({ commands }: Engine, models: Models, filter: Filter) => ({
  /** Hides all elements except the given ones. */
  SetElementVisibleAll(given: Given<ElementName>): void {
    filter.showOnly(models.keysOf(listOf(given)))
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
