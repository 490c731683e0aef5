/** Shows records on the model: a pin for each, in the colour of its elements. */
import type { AnyRecord } from '@/api/endpoint'
import { parseList } from '@/entities/json'
import type { SelectedElement } from '../scene/elements'
import { pinColour } from '../scene/pins'
import type { Scene } from '../scene/scene'
import { captionOf } from './lines'

/** The elements on which a record stands. */
export const elementsOf = ({ RelationComponent }: Partial<AnyRecord>): SelectedElement[] => parseList(RelationComponent)

/** Answers the colour of each record, by its ID. A tap on a pin turns the model to it. They take the place of other pins by default. */
export function pinRecords(
  { pins, filter, models, camera, commands }: Scene,
  records: readonly AnyRecord[],
  tap: (record: AnyRecord) => void,
  keepsPins = false
): ReadonlyMap<string, string> {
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
          camera.LookTo(first)
          tap(record)
        }
      })
    }
    const keys = models.keysOf(elements)
    if (keys) commands.SetElementColor(keys, ...colour)
  }
  return colours
}
