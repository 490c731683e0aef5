/** Pairs of elements that clash. While they are shown, taps select only these elements, until their pins are removed. */
import { Vector3 } from 'three'
import { ref } from 'vue'
import type { Engine } from '../engine/engine'
import type { Camera } from './camera'
import type { Filter } from './filter'
import type { Models } from './models'
import { type Pins, pinColour } from './pins'
import type { Selection } from './selection'

interface Side {
  /** Empty if the report doesn't name the model. */
  modelId: string
  elementId: string
}
export interface CollisionPin {
  ID: string
  model1: Side
  model2: Side
  /** Position of the clash in the report, as "x,y,z". Defaults to the centre of both elements. */
  pos?: string
  markerName: string
}

/** The keys of a pair. An element that isn't loaded has none. */
interface Pair {
  left?: string
  right?: string
}

export type Clashes = ReturnType<typeof createClashes>

export function createClashes({ commands }: Engine, models: Models, filter: Filter, camera: Camera, selection: Selection, pins: Pins) {
  const isCollisionTuding = ref(false)
  let pairs: readonly Pair[] = []

  const isThere = (key: string): boolean => !commands.GetBoxById(key).isEmpty()
  /** Finds the element in its model, or in the first model that has one with this ID. */
  function find({ modelId, elementId }: Side): string | undefined {
    const tags = modelId ? [models.slotOf(modelId)?.tag] : models.list.value.map(({ tag }) => tag)
    return tags.map(tag => `${tag}_${elementId}`).find(isThere)
  }

  function middle({ left, right }: Pair): string | undefined {
    const keys = [left, right].filter(Boolean).join('#')
    const box = commands.GetBoxById(keys)
    return box.isEmpty() ? undefined : box.getCenter(new Vector3()).toArray().join()
  }

  const keysOf = (side: keyof Pair): string => pairs.flatMap(pair => pair[side] ?? []).join('#')
  function resetCollisionElement(): void {
    commands.ClearHighLight()
    const [left, right] = [keysOf('left'), keysOf('right')]
    if (left) commands.SetElementColor(left, 178, 34, 34)
    if (right) commands.SetElementColor(right, 0, 255, 0)
  }

  function mark(key: string): void {
    commands.SetElementColor(key, 255, 0, 0)
  }

  pins.onRemoved(() => {
    isCollisionTuding.value = false
    pairs = []
  })
  /** Removes the pairs with their pins and colours. */
  function clear(): void {
    pins.RemoveAllMarker()
    filter.reset()
    selection.clear()
  }

  return {
    isCollisionTuding,
    clear,

    /** Marks the pairs in translucent models, with a pin for each. */
    addTudingByTwoElement(clashes: readonly CollisionPin[], tap: (id: string) => void): void {
      clear()
      isCollisionTuding.value = true
      pairs = clashes.map(({ model1, model2 }) => ({ left: find(model1), right: find(model2) }))
      for (const { tag } of models.list.value) {
        if (pairs.some(({ left, right }) => left?.startsWith(`${tag}_`) || right?.startsWith(`${tag}_`))) commands.SetModelAlpha(tag, 0.2)
      }
      resetCollisionElement()

      for (const [turn, { ID, model1, model2, pos, markerName }] of clashes.entries()) {
        const pair = pairs[turn] ?? {}
        const isPlaced = pair.left || pair.right || (model1.modelId && model2.modelId)
        const position = isPlaced && (pos || middle(pair))
        if (!position) continue
        const key = pair.left ?? pair.right
        pins.add({
          position,
          caption: markerName,
          colour: pinColour(turn + 1),
          tap() {
            if (key) {
              camera.FlyTo(key)
              mark(key)
            }
            tap(ID)
          }
        })
      }
      pins.bringIntoView()
    },

    /** Handles a tap on an element while clashes are shown. */
    collisionElementSelected(key: string): void {
      const element = models.elementOf(key)
      if (!element || !pairs.some(({ left, right }) => left === key || right === key)) return
      if (!selection.isAdding) resetCollisionElement()
      const chosen = selection.isAdding ? selection.ids.value : []
      selection.ids.value = [...chosen, { ...element, ViewPos: camera.getViewPos() }]
      mark(key)
    },

    resetCollisionElement
  }
}
