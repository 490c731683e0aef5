import { dateTime, people, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'

/** A part of the works that supervisors accept. */
export const acceptance = defineEntity('ProjectAcceptance', {
  Name: text,
  AcceptanceSite: text,
  AcceptanceContent: text,
  IsQualified: text,
  ConstructionUnit: people,
  SupervisingUnit: people,
  AcceptanceDate: dateTime
})
export type Acceptance = RecordOf<typeof acceptance.fields>
