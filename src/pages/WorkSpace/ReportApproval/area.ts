/*
 * Describes the reports a project needs for its permits, each with a table of works. A work may
 * wait for another report, so the form first loads all reports of the project, and uses them both
 * to offer choices and to refresh stored names. Users can also reorder the reports, keep the works
 * as a template or import one. `listed` is shared between the pages and the two move actions,
 * which look up neighbours in its rows.
 */
import { crud } from '@/api/crud'
import {
  addReportApproval,
  deleteReportApproval,
  GetProjectReportApproval,
  getProjectReportApproval,
  SetMoveUpDown,
  setReportApproval
} from '@/api/ReportApproval'
import { type ReportApproval, reportApproval, reportApprovalSummary, worksField } from '@/entities/reportApproval'
import { defineRecordArea } from '@/shapes/area/area'
import { attachments, paragraph } from '@/shapes/area/fields'
import { moves } from '@/shapes/area/moving'
import { auditTabs } from '@/shapes/area/states'
import { hideIfEmpty } from '@/shapes/blocks/blocks'
import { noGuid } from '@/utils/where'
import ApprovalCard from './parts/ApprovalCard.vue'
import Circulation from './parts/Circulation.vue'
import { listed } from './parts/listed'
import { applyTemplate, makeTemplate } from './parts/templates'

/**
 * The rows are passed as a function, so a move looks at the list as it is at that moment. `num` is
 * 1 for up and 0 for down, and `neighbour` goes to the server along with it.
 */
const [up, down] = moves<ReportApproval>(
  reportApproval.name,
  () => listed.rows,
  ({ ID: id }, { project: ProjectInfo_ID }, isUp, neighbour) => SetMoveUpDown({ ProjectInfo_ID, id, num: isUp ? 1 : 0, neighbour })
)

/**
 * The columns of the works table in the form. Each `code` names a property of a work.
 */
const columns = [
  { label: '名称', code: 'Name' },
  { label: '前置事项', code: 'ReportApproval' },
  { label: '附件', code: 'AnnexFile' },
  { label: '备注', code: 'Remark' }
]

export const reportApprovals = defineRecordArea(reportApproval, {
  name: '报批报建',
  api: {
    ...crud(getProjectReportApproval, addReportApproval, setReportApproval, deleteReportApproval),
    // Overrides what `crud` provides for a single record. This function and the one for the list
    // differ in name just by the capital G.
    find: ({ project: ProjectInfo_ID }, ID, options) => GetProjectReportApproval({ ProjectInfo_ID, ID }, options)
  },
  sharedList: listed,
  pages: { folder: '/pages/WorkSpace/ReportApproval', form: 'AddReportApproval' },
  list: {
    title: at => at.name,
    // Users set the order by hand. All are listed, since works may wait for any of them.
    order: '',
    size: 100,
    tabs: auditTabs,
    card: { part: ApprovalCard },
    add: { text: '增加' }
  },

  // Works may wait for any other report, also for one that the list doesn't show.
  load: async ({ project: ProjectInfo_ID }) =>
    (await getProjectReportApproval({ ProjectInfo_ID }, { quiet: true }).catch(() => [])).map(({ ID, Name }) => ({
      ID,
      Name: String(Name)
    })),
  // A work stores both the ID and the name of the report it waits for. The name is looked up again
  // by ID, so a renamed report shows its current name. If the ID isn't found, the stored name
  // stays; that also holds when `load` failed, since it then returns an empty list.
  fill: ({ ProjectReportApprovalWorks: works }, reports) => ({
    ProjectReportApprovalWorks: works.map(work => ({
      ...work,
      ReportApproval: reports.find(({ ID }) => ID === work.ReportApproval_ID)?.Name ?? work.ReportApproval
    }))
  }),
  // A report can't wait for itself, so it is removed from the choices. A new one has no record
  // yet, and nothing is removed.
  form: ({ record, loaded: reports }) => [
    { code: 'Name', label: '名称', placeholder: '请输入' },
    {
      code: 'ProjectReportApprovalWorks',
      label: '工作内容',
      el: 'form_table',
      list: columns,
      reports: reports.filter(({ ID }) => ID !== record?.ID),
      required: false
    },
    { ...paragraph('Remark', '备注'), maxlength: 50 },
    attachments
  ],
  // The empty defaults stand before `...work`, so values that a work already has win. `ID` and
  // `sort` stand after it: a new row gets `noGuid`, and the position in the table replaces any
  // earlier one, so the third row gets 2. A missing table counts as no works. The token is sent
  // with new reports only.
  complete: ({ ProjectReportApprovalWorks: works = [], ...values }, { at, editing }) => ({
    ...values,
    ProjectReportApprovalWorks: works.map((work, sort) => ({ Sort: '', CirculationStatus: '', ...work, ID: work.ID || noGuid, sort })),
    ...(!editing && { NavToken: at.token }),
    ProjectState: 0
  }),
  formTitle: editing => (editing ? '编辑' : '添加'),
  edited: '修改成功',
  back: { edited: 2 },

  blocks: [
    {
      subject: 'Name',
      state: ['CirculationStatus'],
      rows: [['审批状态', 'AuditStatus'], worksField, hideIfEmpty('备注', 'Remark')]
    },
    { title: '关联附件', files: 'AnnexFile' }
  ],
  more: Circulation,
  // `approve` is a list of actions, hence the spread.
  actions: ({ edit, approve, remove }) => [edit, up, down, makeTemplate, applyTemplate, ...approve, remove],
  // The button for the next stage replaces the one for the approval.
  next: () => [],
  approval: { table: 'ProjectReportApprovals', rows: reportApprovalSummary }
})
