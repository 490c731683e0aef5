/** Permits of authorities, which users can sort, and the templates that all users share. */
import { parseList } from '@/entities/json'
import { CirculationStatus, reportApproval, reportApprovalSummary } from '@/entities/reportApproval'
import { readSummary } from '@/entities/summary'
import { area, duringApproval } from '../../area'
import { throwHttpError } from '../../httpError'
import { manualOrder, type Ordered } from '../../manualOrder'
import { isInProject } from '../../people'
import { newID, type Row, table } from '../../rows'
import { newRecord } from '../../saving'
import { mustBeAsSeen } from '../../seenState'

interface Work extends Row {
  Name: string
  /** The permit that is required first. */
  ReportApproval_ID?: string
  AnnexFile?: string
  /**
   * An index within the permit's list, which worksOf rewrites on each save.
   */
  Sort: number | ''
  CirculationStatus: number | ''
}
interface Approval extends Ordered {
  Name: string
  /** The index of the permit's stage. */
  CirculationStatus: number
  CirculationDate?: string
  ProjectReportApprovalWorks: Work[]
}
interface Template extends Row {
  Name: string
  /** `content` contains the names of the required documents, separated by commas. */
  ReportApprovalTemplates: { Name: string; content: string }[]
}

const approvals = table<Approval>('ProjectReportApproval')
const templates = table<Template>('ReportApprovalVersion')
/**
 * Permits are ordered within their NavToken, so this field must be set before the order rule runs.
 */
const order = manualOrder(approvals, ['NavToken'])

/** Documents keep their ID and their stage, even if the form sends others. New ones get an ID. */
function worksOf({ ID, ProjectReportApprovalWorks: sent }: Approval, scope: string, old?: Approval): Work[] {
  // The position in the sent list becomes Sort: a document sent first with a Sort of 5 is stored
  // with 0. Documents that are left out of the list are dropped.
  return parseList<Work>(sent).map((work, Sort) => {
    // Looks only among the documents that this permit already has, so an ID from elsewhere isn't
    // taken over.
    const known = parseList<Work>(old?.ProjectReportApprovalWorks).find(other => other.ID === work.ID)
    const before = work.ReportApproval_ID
    if (before === ID) throwHttpError('前置事项不能是该事项本身')
    // The prerequisite of a document may have been deleted meanwhile.
    if (before && before !== known?.ReportApproval_ID && !approvals.find(before, scope)) throwHttpError('前置事项不存在或已被删除')
    // The sent fields are spread first so that the server's values win. A document that isn't
    // known gets a new ID and starts at stage 0.
    return { ...work, ID: known?.ID ?? newID(), Sort, CirculationStatus: known?.CirculationStatus ?? 0 }
  })
}

export default [
  // All users can add templates, but not edit or delete them.
  area(templates, {
    ownedBy: 'everyone',
    readOnly: true,
    actions: {
      POST: ({ create }) => create(),
      'POST {project}/CreateReportApproval/{ID}'(call) {
        // The target project comes from the address and not from the call's own scope, so
        // membership has to be checked here, before anything is written.
        const scope = call.project.toLowerCase()
        if (!isInProject(call.user, scope)) throwHttpError('项目内不存在该用户', 403)
        // Inside this action the name means the entries of the chosen record and hides the table
        // of the same name.
        const templates = parseList<Template['ReportApprovalTemplates'][number]>(call.record.ReportApprovalTemplates)
        return templates.map(({ Name, content }) => {
          // Empty parts are dropped, so "A,,B" gives two documents and empty content gives none.
          const works = content.split(',').filter(Boolean)
          const approval = {
            ...newRecord({ ...call, scope }),
            ...{ Name, Remark: '', AnnexFile: '[]', ProjectState: 0, CirculationStatus: 0, Sort: 0 },
            NavToken: String(call.body.navtoken ?? ''),
            ProjectReportApprovalWorks: works.map((work, Sort) => ({
              ...{ ID: newID(), Name: work, ReportApproval_ID: '', AnnexFile: '[]', Remark: '', Sort, CirculationStatus: 0 }
            }))
          }
          // The order rule runs by hand and gets the target project as its scope, like the insert.
          // Each permit is stored before the next one is built, so the rule can take the earlier
          // ones into account.
          return approvals.insert(scope, { ...approval, ...order.rules.beforeSave?.(approval, { ...call, scope }) })
        })
      }
    }
  }),
  area(approvals, {
    ...order.rules,
    approval: { as: ['ProjectReportApprovals'], summary: readSummary(reportApproval, reportApprovalSummary) },
    // The stage always comes from the stored permit, or is 0 for a new one. A form can't change it
    // this way; only Circulate moves it on.
    beforeSave: (approval, call, old) => ({
      ...order.rules.beforeSave?.(approval, call, old),
      CirculationStatus: old?.CirculationStatus ?? 0,
      ProjectReportApprovalWorks: worksOf(approval, call.scope, old)
    }),
    actions: {
      'PUT {ID}/MoveUpDown/{num}': duringApproval(({ record, num, query }) => order.move(record, num === '1', query('Neighbour_ID'))),
      'PUT {ID}/Circulate': duringApproval(({ record, body, shown }) => {
        // Without this comparison, two users who both saw stage 1 could move the permit on twice,
        // to stage 3.
        mustBeAsSeen(body.SeenState, record.CirculationStatus)
        const next = record.CirculationStatus + 1
        // Stages are indexes into the list, so with four of them a permit at stage 3 would get 4
        // and is refused.
        if (next >= CirculationStatus.length) throwHttpError('该事项已审批完成！')
        const date = String(body.circulationDate ?? '')
        // A missing date doesn't parse either, so it is refused as well, before the stage is
        // stored.
        if (Number.isNaN(Date.parse(date))) throwHttpError('请选择流转日期')
        return shown(approvals.update(record.ID, { CirculationStatus: next, CirculationDate: date }))
      })
    }
  })
]
