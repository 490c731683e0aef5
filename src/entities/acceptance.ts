import { dateTime, day, people, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import type { SummaryField } from './summary'

/** A part of the works that supervisors accept. */
export const acceptance = defineEntity('ProjectAcceptance', {
  Name: text,
  AcceptanceSite: text,
  AcceptanceContent: text,
  IsQualified: text,
  ConstructionUnit: people,
  SupervisingUnit: people,
  AcceptanceDate: dateTime
})
export type Acceptance = RecordOf<typeof acceptance.fields>

/** What the approvers of an acceptance read. */
export const acceptanceSummary: SummaryField<Acceptance>[] = [
  ['工程名称', 'Name'],
  ['验收部位', 'AcceptanceSite'],
  ['验收内容', 'AcceptanceContent'],
  ['是否合格', 'IsQualified'],
  ['施工单位', 'ConstructionUnit'],
  ['监理单位', 'SupervisingUnit'],
  ['日期', 'AcceptanceDate', day]
]
