import { dateTime, labels, people, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'

/** A supervisor's presence at a key step of construction. */
export const sideStation = defineEntity('ProjectSideStation', {
  Name: text,
  Code: text,
  ConstructionUnit: people,
  StartTime: dateTime,
  EndTime: dateTime,
  Supervisor: people,
  Label: labels,
  SiteOperation: text,
  SiteOperationSituation: text,
  ProblemAndHandling: text
})
export type SideStation = RecordOf<typeof sideStation.fields>
