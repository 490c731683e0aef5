import { flag, links, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import type { Look, State } from './states'

/** The colours of the hazard categories. */
const looks: Record<string, Look> = { 一般危险源: 's0', 较大危险源: 's1', 重大危险源: 's4' }
export const hazardCategories = Object.keys(looks)
const gravity: State<string> = { ...text, look: category => looks[category] }

/** A danger on the site, watched at inspection points until it is under control. */
export const hazardSource = defineEntity('HazardSource', {
  Name: text,
  PartProject: text,
  HiddenTrouble: text,
  ControlMeasures: text,
  IsControlled: flag,
  /** Free text, such as "进场后第 2 周". */
  ControlledTime: text,
  HazardCategory: gravity,
  UserName: text,
  ProjectInspectionPoints: links
})
export type HazardSource = RecordOf<typeof hazardSource.fields>
