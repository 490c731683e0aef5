import { day, lines, people, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'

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
