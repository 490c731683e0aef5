/** Stands a whole model elsewhere. It lasts until the page is left: nothing is saved. */
import { toNumber } from '@/entities/numbers'
import { showMessage } from '@/runtime/dialogs'
import type { Engine } from '../engine/engine'
import type { Selection } from './selection'

const start = { x: 0, y: 0, z: 0, turn: 0 }
/** A text that is no number moves nothing. */
export const numberOf = (text: unknown): number => toNumber(text) ?? 0

export function createPlacement({ commands, models }: Engine, selection: Selection) {
  const places = new Map<string, typeof start>()

  /** Places the model that was tapped last. What isn't given stays. */
  function place(change: Partial<typeof start>, unknown: string): void {
    const [tag = ''] = selection.currentElement.split('_')
    if (!models.find(tag)) {
      showMessage({ text: unknown })
      return
    }
    const next = { ...start, ...places.get(tag), ...change }
    places.set(tag, next)
    commands.PlaceModel(tag, next.x, next.y, next.z, next.turn)
  }

  return {
    /** By so many degrees from how it was exported. */
    ModelRotation(degrees: string | number): void {
      place({ turn: (numberOf(degrees) / 180) * Math.PI }, '请点击需要旋转的模型！')
    },
    /** By so many millimetres from where it was exported. */
    ModelTranslationXYZ(x: string | number, y: string | number, z: string | number): void {
      place({ x: numberOf(x), y: numberOf(y), z: numberOf(z) }, '请点击需要平移的模型！')
    }
  }
}
