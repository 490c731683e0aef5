/** Quality and safety issues, and the responses of the people who must resolve them. */
import { type Codec, codes, dateTime, day, optional, people, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import type { NamedID, Person } from './user'

export const issueStates = { draft: 0, published: 1, answered: 2, completed: 3 } as const
export const answerStates = { waiting: 0, passed: 3, rejected: 4 } as const

/** Unlike other people, these are sent as a list instead of JSON text. */
const members: Codec<Person[]> = { ...people, write: list => list }
const linked: Codec<NamedID | undefined> = {
  read: raw => (raw ?? undefined) as NamedID | undefined,
  write: record => record ?? null,
  show: record => record?.Name ?? ''
}

export const issue = defineEntity('ProjectQS', {
  Title: text,
  SubProject: text,
  /** "安全" or "质量". */
  QSType: text,
  Description: text,
  ProjectHazardSource_ID: optional,
  ProjectHazardSource: linked,
  /** The side that has raised it: "监理" (also if empty) or "施工". */
  Sponsor: optional,
  Deadline: day,
  QSProblemMembers: members,
  CreatedBy: text
})
export type Issue = RecordOf<typeof issue.fields>

export const answer = defineEntity('QSFeedback', {
  ProjectQSProblem_ID: text,
  Description: text,
  AuditStatus: codes(['待检验', '', '', '已通过', '不通过']),
  UpdatedTime: dateTime,
  CreatedBy: text
})
export type Answer = RecordOf<typeof answer.fields>
