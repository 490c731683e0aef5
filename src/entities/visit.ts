import { dateTime, day, people, rows, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import type { SummaryField } from './summary'

/** The checklist of a patrol. Each record contains its own questions, with the answers. */
const checklist = {
  /** `type` is "是", "否", or the empty text while a question is unanswered. */
  ...rows({ Content: text, type: text }),
  show: (questions: { Content: string; type: string }[]) => questions.map(({ Content, type }) => `${Content} ( ${type} ) `).join(' , ')
}

/** A patrol of the site. */
export const visit = defineEntity('ProjectVisitsg', {
  Name: text,
  TourEngineeringSite: text,
  ConstructionUnit: people,
  TourTime: dateTime,
  TourContent: checklist,
  SceneSituation: text
})
export type Visit = RecordOf<typeof visit.fields>

/** What the approvers of a patrol read. */
export const visitSummary: SummaryField<Visit>[] = [
  ['工程名称', 'Name'],
  ['巡视的工程部位', 'TourEngineeringSite'],
  ['施工单位', 'ConstructionUnit'],
  ['巡视时间', 'TourTime', day],
  ['巡视的现场情况', 'SceneSituation'],
  ['巡视的内容', 'TourContent']
]
