/** Shows records on the model: a pin for each, and its elements in the same colour. */
import type { AnyRecord } from '@/api/endpoint'
import { parseList } from '@/entities/json'
import { hasView } from '../scene/camera'
import type { SelectedElement } from '../scene/elements'
import { pinColour } from '../scene/pins'
import type { Scene } from '../scene/scene'
import { captionOf } from './lines'

/** Returns the elements that a record is linked to. */
export const elementsOf = ({ RelationComponent }: Partial<AnyRecord>): SelectedElement[] => parseList(RelationComponent)

/** Restores the view of a record, or moves the camera to its first element. */
export function lookAtRecord({ camera, models }: Scene, record: Partial<AnyRecord> | undefined): void {
  const [first] = elementsOf(record ?? {})
  const key = first && models.keyOf(first)
  if (!key) return
  if (hasView(first)) camera.LookTo(first)
  else camera.FlyTo(key)
}

/**
 * Adds a pin for each record, and removes other pins by default. Returns the colour of each record by its ID. A tap on a pin shows the
 * record's view.
 */
export function pinRecords(
  scene: Scene,
  records: readonly AnyRecord[],
  tap: (record: AnyRecord) => void,
  keepsPins = false
): ReadonlyMap<string, string> {
  const { pins, filter, models, commands } = scene
  if (!keepsPins) pins.RemoveAllMarker()
  filter.reset()
  const colours = new Map<string, string>()
  for (const record of records) {
    const elements = elementsOf(record)
    const [first] = elements
    if (!first) continue
    const colour = pinColour(colours.size)
    colours.set(record.ID, `rgb(${colour.join()})`)
    if (models.slotOf(first.ModelID) && first.currentPos) {
      pins.add({
        position: first.currentPos,
        caption: captionOf(record),
        colour,
        tap() {
          lookAtRecord(scene, record)
          tap(record)
        }
      })
    }
    const keys = models.keysOf(elements)
    if (keys) commands.SetElementColor(keys, ...colour)
  }
  pins.bringIntoView()
  return colours
}
