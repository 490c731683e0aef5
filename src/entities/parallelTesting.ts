import { day, people, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import type { SummaryField } from './summary'

/** A check that a supervisor makes beside the contractor's own. */
export const parallelTesting = defineEntity('ProjectParallelTesting', {
  Name: text,
  CheckArea: text,
  CheckTime: day,
  Inspector: people,
  CheckBasis: text,
  CheckRecord: text,
  CheckConclusions: text,
  WhetherItMeets: text,
  Ohter: text
})
export type ParallelTesting = RecordOf<typeof parallelTesting.fields>

/** What the approvers of a parallel test read. */
export const parallelTestingSummary: SummaryField<ParallelTesting>[] = [
  ['工程名称', 'Name'],
  ['检查部位', 'CheckArea'],
  ['检查人员', 'Inspector'],
  ['日期', 'CheckTime'],
  ['检查依据', 'CheckBasis'],
  ['检查记录', 'CheckRecord'],
  ['检查结论', 'CheckConclusions'],
  ['是否符合设计和验收规范要求', 'WhetherItMeets'],
  ['其他', 'Ohter']
]
