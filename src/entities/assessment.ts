import { day, number, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import { parseList } from './json'
import type { Look, State } from './states'

export interface AssessItem {
  /** Templates have none. */
  ID?: string
  Name: string
  /** The standard, with markup. */
  Scoring?: string
  /** The full score, which is also the item's weight in percent. */
  TotalScore: number | string
  CurrentScore: number | string
  /** The points missing to the full score. */
  ReduceScore?: number
}
export interface AssessTemplate {
  Name: string
  Sort?: number
  ProjectSaveAssessDetails: AssessItem[]
}

/** Returns the class of a score: 优良 from 90, 合格 from 80. */
function classOf(score = 0): [text: string, look: Look] {
  const tens = Math.floor(score / 10)
  if (tens === 8) return ['合格', 's5']
  return tens === 9 || tens === 10 ? ['优良', 's3'] : ['不合格', 's4']
}
export const scoreClass: State<number | undefined> = { ...number, show: score => classOf(score)[0], look: score => classOf(score)[1] }

/** How well a person has met the safety duties of a role, in one month. */
export const assessment = defineEntity('ProjectSaveAssess', {
  /** The name of the template. */
  Name: text,
  ProjectSaveAssessVersion_ID: text,
  AssessDate: day,
  Examiner: text,
  Examinee: text,
  /** In per cent. The server computes it from the items. */
  CurrentScore: number,
  ProjectSaveAssessDetails: { read: parseList<AssessItem>, write: (items: AssessItem[]) => items, show: () => '' }
})
export type Assessment = RecordOf<typeof assessment.fields>
