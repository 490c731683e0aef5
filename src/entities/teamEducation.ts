import { day, number, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'

/** The safety briefing that a team has before its shift. */
export const teamEducation = defineEntity('TeamEducation', {
  Title: text,
  /** The team that was taught. */
  Team: text,
  /** How many people were taught. */
  Number: number,
  TrainDate: day,
  Remark: text
})
export type TeamEducation = RecordOf<typeof teamEducation.fields>
