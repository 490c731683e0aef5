import { dateTime, people, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'

/** Material that left the site, witnessed by a supervisor. */
export const exitWitness = defineEntity('ProjectExitWitness', {
  Name: text,
  ConstructionUnit: people,
  SupervisingUnit: people,
  Construction: people,
  MaterialName: text,
  ExitWitnessClass: text,
  Specifications: text,
  Number: text,
  ProcessingDate: dateTime,
  WorkWithContent: text
})
export type ExitWitness = RecordOf<typeof exitWitness.fields>
