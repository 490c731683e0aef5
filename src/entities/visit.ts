import { dateTime, people, rows, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'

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
