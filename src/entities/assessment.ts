import { day, number, text } from './codecs'
import { entity, type RecordOf } from './entity'
import { parseList } from './json'

export interface AssessItem {
  Name: string
  /** The standard, with markup. */
  Scoring?: string
  /** The full score, which is also the item's weight in percent. */
  TotalScore: number | string
  CurrentScore: number | string
  /** What is missing to the full score. */
  ReduceScore?: number
}
export interface AssessTemplate {
  Name: string
  Sort?: number
  ProjectSaveAssessDetails: AssessItem[]
}

/** How well a person has met the safety duties of a role, in one month. */
export const assessment = entity('ProjectSaveAssess', {
  /** The template's. */
  Name: text,
  ProjectSaveAssessVersion_ID: text,
  AssessDate: day,
  Examiner: text,
  Examinee: text,
  /** In percent; the server adds it up. */
  CurrentScore: number,
  ProjectSaveAssessDetails: { read: parseList<AssessItem>, write: (items: AssessItem[]) => items, show: () => '' }
})
export type Assessment = RecordOf<typeof assessment.fields>
