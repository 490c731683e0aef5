import { files, numberLines, rows, text } from './codecs'
import { defineEntity, type RecordOf } from './entity'
import { states } from './states'
import type { SummaryField } from './summary'

/** The stages of a permit, in their order. */
export const CirculationStatus = ['未开始', '资料准备', '行政审批', '审批完成']

/** The documents that a permit requires. One may depend on another permit. */
const works = rows({ ID: text, Name: text, ReportApproval: text, ReportApproval_ID: text, AnnexFile: files, Remark: text }, 'list')

/** A permit that an authority has to grant. */
export const reportApproval = defineEntity('ProjectReportApproval', {
  Name: text,
  Remark: text,
  CirculationStatus: states(CirculationStatus, ['s0', 's2', 's5', 's3']),
  /** An empty table is sent as the text "[]". */
  ProjectReportApprovalWorks: { ...works, write: value => (value.length ? works.write(value) : '[]') } as typeof works
})
export type ReportApproval = RecordOf<typeof reportApproval.fields>

export const worksField = [
  '工作内容',
  ({ ProjectReportApprovalWorks: works }) => numberLines(works.map(({ Name }) => Name))
] satisfies SummaryField<ReportApproval>

/** What the approvers of a permit read. */
export const reportApprovalSummary: SummaryField<ReportApproval>[] = [
  ['名称', 'Name'],
  worksField,
  ['备注', 'Remark', undefined, { hideIfEmpty: true }]
]
