import { number, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'

const fields = {
  ModelID: text,
  /** The element in its model. */
  ComponentID: text,
  Name: text,
  Floor: text,
  Family: text,
  TemplateID: text,
  TemplateName: text,
  StateID: text,
  StateName: text,
  /** The same in the history. */
  CurrentStateName: text,
  /** Red, green and blue with commas between them. */
  StateColor: text,
  NavToken: text,
  ProjectState: number
}

/** An element of a model on its way from the order to the building. */
export const material = defineEntity('MaterialTracking', fields)
/** Where it was once. */
export const pastMaterial = defineEntity('ProjectMaterialTrackingRecord', fields)
export type Material = RecordOf<typeof fields>
