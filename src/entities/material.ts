import { number, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'

const fields = {
  ModelID: text,
  /** The ID of the element in its model. */
  ComponentID: text,
  Name: text,
  Floor: text,
  Family: text,
  TemplateID: text,
  TemplateName: text,
  StateID: text,
  StateName: text,
  /** Replaces `StateName` in the history. */
  CurrentStateName: text,
  /** Red, green and blue, separated by commas. */
  StateColor: text,
  NavToken: text,
  ProjectState: number
}

/** The current state of a model's element, from its order to its installation. */
export const material = defineEntity('MaterialTracking', fields)
/** A past state of such an element. */
export const pastMaterial = defineEntity('ProjectMaterialTrackingRecord', fields)
export type Material = RecordOf<typeof fields>
