import { choice, files, link, links, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'

/** The kinds of inspection points: for the daily state, for hazards, or for both. */
export const pointTypeList = ['日常巡检点', '危险巡检点', '日常+危险巡检点'] as const
export const watchesHazards = (PointType: string | undefined): boolean => PointType === pointTypeList[1] || PointType === pointTypeList[2]
export const inspectionTypes = ['日常巡检', '危险巡检'] as const

interface IssueLink {
  ProjectQSProblem_ID?: string
  ProjectQSProblem?: { ID: string; Title: string }
}

/** The server links a point to its issues through a record of their own. */
const issues: typeof links = {
  ...links,
  read: raw =>
    links.read(
      [raw].flat().map(one => {
        const { ProjectQSProblem, ProjectQSProblem_ID: ID = ProjectQSProblem?.ID } = (one ?? {}) as IssueLink
        return ID ? { ID, Name: ProjectQSProblem?.Title } : one
      })
    ),
  write: value => value.map(({ valueCode }) => ({ ProjectQSProblem_ID: valueCode }))
}

/** A place that is inspected again and again. */
export const inspectionPoint = defineEntity('ProjectInspectionPoint', {
  Name: text,
  Remark: text,
  Category: text,
  PointType: choice(pointTypeList),
  Documents: files,
  ProjectInspectionPointQSProblems: issues,
  ProjectHazardSources: links
})

/** One inspection of a point. */
export const inspection = defineEntity('ProjectInspectionPointRecord', {
  ProjectInspectionPoint: link,
  ProjectInspectionPoint_ID: text,
  ProjectHazardSource: { ...link, follows: 'ProjectInspectionPoint' },
  ProjectHazardSource_ID: text,
  InspectionType: { ...choice(inspectionTypes), follows: 'ProjectInspectionPoint' },
  Address: text,
  Description: text
})
export type Inspection = RecordOf<typeof inspection.fields>
