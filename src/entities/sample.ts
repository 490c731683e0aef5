import { day, lines, numberLines, people, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import type { SummaryField } from './summary'

/** Material samples taken under the eyes of a witness, and later sent for testing. */
export const sample = defineEntity('ProjectSampleTestimony', {
  Code: text,
  Name: text,
  SampleName: text,
  EngineeringSite: text,
  SampleNumber: text,
  SamplingLocation: text,
  Sampler: people,
  SampleWitness: people,
  SamplingDate: day,
  ConstructionUnit: people,
  SupervisingUnit: people,
  SamplingRecord: lines,

  SendSamplePerson: people,
  SendSampleWitness: people,
  SendSampleDate: day,
  /** Those lines of the sampling record that were sent. */
  InspectionRecord: lines
})
export type Sample = RecordOf<typeof sample.fields>

/** What the approvers of a sample read. */
export const sampleSummary: SummaryField<Sample>[] = [
  ['编号', 'Code'],
  ['工程名称', 'Name'],
  ['工程部位', 'EngineeringSite'],
  ['样品名称', 'SampleName'],
  ['取样数量', 'SampleNumber'],
  ['取样地点', 'SamplingLocation'],
  ['取样人', 'Sampler'],
  ['见证人', 'SampleWitness'],
  ['取样日期', 'SamplingDate'],
  ['施工单位', 'ConstructionUnit'],
  ['监理单位', 'SupervisingUnit'],
  ['见证取样记录', ({ SamplingRecord }) => numberLines(SamplingRecord)]
]
