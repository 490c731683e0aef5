/**
 * Layers that change the colour, opacity and position of elements. Elements show the sum of their layers, which is always computed from the
 * original state, so layers can be removed in any order.
 */
import type { Engine } from '../engine/engine'
import type { Colour } from './elements'

export type Shift = readonly [x: number, y: number, z: number]

export interface Layer {
  /** Keys of the elements, joined by "#" */
  keys: string
  /** `undefined` keeps the colour of the elements. */
  colour?: Colour
  /** From 0 (transparent) to 1 */
  alpha: number
  /** In millimetres */
  shift: Shift
}

const none: Shift = [0, 0, 0]
const keysOf = ({ keys }: Layer): string[] => keys.split('#').filter(Boolean)

/** Returns the total shift of each element. */
function shiftsOf(layers: readonly Layer[]): Map<string, Shift> {
  const shifts = new Map<string, Shift>()
  for (const layer of layers) {
    const [x, y, z] = layer.shift
    if (!x && !y && !z) continue
    for (const key of keysOf(layer)) {
      const [a, b, c] = shifts.get(key) ?? none
      shifts.set(key, [a + x, b + y, c + z])
    }
  }
  return shifts
}

export function createLayers({ commands }: Engine) {
  let coloured = new Set<string>()
  let shifted = new Map<string, Shift>()

  function move(next: Map<string, Shift>): void {
    // Elements with the same shift are moved in one call.
    const ways = new Map<string, string[]>()
    for (const key of new Set([...shifted.keys(), ...next.keys()])) {
      const [to, from] = [next.get(key) ?? none, shifted.get(key) ?? none]
      const way = to.map((end, axis) => end - (from[axis] ?? 0)).join()
      ways.set(way, [...(ways.get(way) ?? []), key])
    }
    for (const [way, keys] of ways) {
      const [x = 0, y = 0, z = 0] = way.split(',').map(Number)
      if (x || y || z) commands.SetElementOffset(keys.join('#'), x, y, z)
    }
    shifted = next
  }

  return {
    /** Shows these layers and removes all others. If layers share elements, the colour of the last one applies. */
    show(layers: readonly Layer[]): void {
      if (coloured.size) commands.ResetElementPrimitiveColor([...coloured].join('#'))
      for (const { keys, colour, alpha } of layers) {
        if (colour) commands.SetElementPrimitiveColor(keys, ...colour, alpha)
        else if (alpha < 1) commands.SetElementPrimitiveAlpha(keys, alpha)
      }
      coloured = new Set(layers.flatMap(keysOf))
      move(shiftsOf(layers))
    }
  }
}
