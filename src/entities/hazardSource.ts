import { flag, links, text } from './codecs'
import { entity, type RecordOf } from './entity'

/** By their gravity. */
export const hazardCategories = ['一般危险源', '较大危险源', '重大危险源'] as const

/** A danger on the site, watched at inspection points until it is under control. */
export const hazardSource = entity('HazardSource', {
  Name: text,
  PartProject: text,
  HiddenTrouble: text,
  ControlMeasures: text,
  IsControlled: flag,
  /** As people put it: "进场后第 2 周". */
  ControlledTime: text,
  HazardCategory: text,
  UserName: text,
  ProjectInspectionPoints: links
})
export type HazardSource = RecordOf<typeof hazardSource.fields>
