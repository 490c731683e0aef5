import { type Codec, minute, people, text } from './codecs'
import { entity, type RecordOf } from './entity'
import { parseList } from './json'

export interface Question {
  Content: string
  /** "是", "否", or the empty text while it is unanswered. */
  type: string
}

/** What a patrol answers. Each record keeps the questions that it was asked. */
const checklist: Codec<Question[]> = {
  read: held => parseList<Partial<Question>>(held).map(({ Content, type }) => ({ Content: text.read(Content), type: text.read(type) })),
  write: questions => JSON.stringify(questions),
  show: questions => questions.map(({ Content, type }) => `${Content} ( ${type} ) `).join(' , ')
}

/** A patrol of the site. */
export const visit = entity('ProjectVisitsg', {
  Name: text,
  TourEngineeringSite: text,
  ConstructionUnit: people,
  TourTime: minute,
  TourContent: checklist,
  SceneSituation: text
})
export type Visit = RecordOf<typeof visit.fields>
