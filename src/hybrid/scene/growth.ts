/** Simulates construction: elements grow along an axis. */

import type { ElementName } from '@/common/elements'
import type { Engine } from '../engine/engine'
import { listOf } from './elements'
import type { Models } from './models'

/** The side that is cut off at first, by the number of the direction. */
const directions: Record<number, string> = { 0: 'y-max', 2: 'y-min', 4: 'x-max', 6: 'x-min', 8: 'z-max', 10: 'z-min' }

export const createGrowth = ({ commands }: Engine, models: Models) => ({
  /** Starts after `delay` and takes `time` milliseconds. If `type` isn't 0, the elements shrink instead. */
  GrowthSimulation(elements: string, direction = 8, time = 0, delay = 0, type = 0): void {
    const keys = models.keysOf(listOf<ElementName>(elements))
    if (!keys) return
    const name = commands.GetSimulateObjectById(keys)
    const from = type ? 0 : 1
    commands.SimulateObjectClipAnimation(name, directions[direction] ?? 'z-max', from, 1 - from, time, delay)
  }
})
