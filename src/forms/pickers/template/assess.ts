/** Templates for safety assessments, and the scores of their items. */
import { getTemplate } from '@/api/QRmobile'
import type { AssessItem, AssessTemplate } from '@/entities/assessment'
import { roundToCents, sumOf, toNumber } from '@/entities/numbers'
import { defineSharedList } from '@/store/sharedLists'

export type { AssessItem, AssessTemplate }

/** The assessments of the selected month. Each template can be used once a month. */
export const assessments = defineSharedList<AssessTemplate & { ID: string }>(
  'QRmobile',
  'SET_PROJECTSAVEASSESSLIST',
  'projectSaveAssessList'
)
export const isTaken = (name: string | undefined): boolean => assessments.rows.some(({ Name }) => Name === name)

/** Returns the item with its score limited to the range from 0 to its weight. */
export function scored(item: AssessItem, score: number | string): AssessItem {
  const maxScore = toNumber(item.TotalScore) ?? 0
  const CurrentScore = Math.min(Math.max(toNumber(score) ?? 0, 0), maxScore)
  return { ...item, CurrentScore, ReduceScore: roundToCents(maxScore - CurrentScore) }
}

export const fullScores = ({ Name, Sort, ProjectSaveAssessDetails }: AssessTemplate): AssessTemplate => ({
  Name,
  Sort,
  ProjectSaveAssessDetails: ProjectSaveAssessDetails.map(item => scored(item, item.TotalScore))
})

export const totalOf = ({ ProjectSaveAssessDetails }: AssessTemplate): number =>
  sumOf(ProjectSaveAssessDetails.map(({ CurrentScore }) => CurrentScore))

export const loadTemplates = (projectID: string): Promise<AssessTemplate[]> => getTemplate({ projectID, AssessType: 0 }, { quiet: true })
