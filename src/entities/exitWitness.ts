/*
 * Defines the record of material that leaves a site, and pairs its fields with the labels under
 * which approvers read them, in display order.
 */
import { dateTime, people, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import type { SummaryField } from './summary'

/** Material that left the site, witnessed by a supervisor. */
export const exitWitness = defineEntity('ProjectExitWitness', {
  Name: text,
  ConstructionUnit: people,
  SupervisingUnit: people,
  Construction: people,
  MaterialName: text,
  ExitWitnessClass: text,
  Specifications: text,
  Number: text,
  ProcessingDate: dateTime,
  WorkWithContent: text
})
/**
 * Inferred from the codecs, so it follows each change to the fields above. It includes the common
 * fields that `defineEntity` adds.
 */
export type ExitWitness = RecordOf<typeof exitWitness.fields>

/** What the approvers of an exit read. */
export const exitWitnessSummary: SummaryField<ExitWitness>[] = [
  ['工程名称', 'Name'],
  ['施工单位', 'ConstructionUnit'],
  ['监理单位', 'SupervisingUnit'],
  ['建设单位', 'Construction'],
  ['名称', 'MaterialName'],
  ['分类', 'ExitWitnessClass'],
  ['规格', 'Specifications'],
  ['数量', 'Number'],
  ['处理内容', 'WorkWithContent'],
  ['时间', 'ProcessingDate']
]
