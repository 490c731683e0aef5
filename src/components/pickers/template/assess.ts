/** Templates by which a project's safety is assessed, and the scores given to their items. */
import { getTemplate } from '@/api/QRmobile'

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

const number = (value: number | string): number => Number(value) || 0

/** An item with a score between nothing and all that it is worth. */
export function scored(item: AssessItem, score: number | string): AssessItem {
  const most = number(item.TotalScore)
  const CurrentScore = Math.min(Math.max(number(score), 0), most)
  return { ...item, CurrentScore, ReduceScore: most - CurrentScore }
}

export const fullScores = ({ Name, Sort, ProjectSaveAssessDetails }: AssessTemplate): AssessTemplate => ({
  Name,
  Sort,
  ProjectSaveAssessDetails: ProjectSaveAssessDetails.map(item => scored(item, item.TotalScore))
})

export const totalOf = ({ ProjectSaveAssessDetails }: AssessTemplate): number =>
  ProjectSaveAssessDetails.reduce((sum, { CurrentScore }) => sum + number(CurrentScore), 0)

export const loadTemplates = async (projectID: string): Promise<AssessTemplate[]> =>
  (await getTemplate({ projectID, AssessType: 0 }, { quiet: true })) as unknown as AssessTemplate[]
