import { dateTime, labels, people, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import type { SummaryField } from './summary'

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

/** What the approvers of a side station read. */
export const sideStationSummary: SummaryField<SideStation>[] = [
  ['工程名称', 'Name'],
  ['工程编号', 'Code'],
  ['旁站的关键部位、关键工序', 'SiteOperation'],
  ['旁站的关键部位、关键工序施工情况', 'SiteOperationSituation'],
  ['旁站的问题及处理情况', 'ProblemAndHandling'],
  ['施工单位', 'ConstructionUnit'],
  ['旁站开始时间', 'StartTime'],
  ['旁站结束时间', 'EndTime'],
  ['监理人员', 'Supervisor'],
  ['标签', 'Label']
]
