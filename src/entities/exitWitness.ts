import { minute, people, text } from './codecs'
import { entity, type RecordOf } from './entity'

/** What left the site under the eyes of a supervisor. */
export const exitWitness = entity('ProjectExitWitness', {
  Name: text,
  ConstructionUnit: people,
  SupervisingUnit: people,
  Construction: people,
  MaterialName: text,
  ExitWitnessClass: text,
  Specifications: text,
  Number: text,
  ProcessingDate: minute,
  WorkWithContent: text
})
export type ExitWitness = RecordOf<typeof exitWitness.fields>
