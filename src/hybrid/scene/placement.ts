/** Moves and rotates whole models. Placements aren't saved, and end with the page. */
import { toNumber } from '@/entities/numbers'
import { showMessage } from '@/runtime/dialogs'
import type { Engine } from '../engine/engine'
import type { Camera } from './camera'
import type { Selection } from './selection'

const start = { x: 0, y: 0, z: 0, turn: 0 }
/** Parses a number. Invalid text counts as 0. */
export const numberOf = (text: unknown): number => toNumber(text) ?? 0

export function createPlacement({ commands, models }: Engine, selection: Selection, camera: Camera) {
  const places = new Map<string, typeof start>()

  /** Places the model that was tapped last. Missing values don't change. */
  function place(change: Partial<typeof start>, unknown: string): void {
    const [tag = ''] = selection.currentElement.split('_')
    if (!models.find(tag)) {
      showMessage({ text: unknown })
      return
    }
    const next = { ...start, ...places.get(tag), ...change }
    places.set(tag, next)
    commands.PlaceModel(tag, next.x, next.y, next.z, next.turn)
    camera.adaptHomeView()
  }

  return {
    /** Rotates the model by an angle in degrees, relative to its original direction. */
    ModelRotation(degrees: string | number): void {
      place({ turn: (numberOf(degrees) / 180) * Math.PI }, '请点击需要旋转的模型！')
    },
    /** Moves the model by some millimetres, relative to its original position. */
    ModelTranslationXYZ(x: string | number, y: string | number, z: string | number): void {
      place({ x: numberOf(x), y: numberOf(y), z: numberOf(z) }, '请点击需要平移的模型！')
    }
  }
}
