/** Grants of authorities, which stand in an order of the user's own, and everybody's templates for them. */

import { parseList } from '@/entities/json'
import { CirculationStatus } from '@/entities/reportApproval'
import { area } from '../../area'
import { newRecord } from '../../generic'
import { throwHttpError } from '../../httpError'
import { manualOrder, type Ordered } from '../../manualOrder'
import { isInProject } from '../../people'
import { newID, type Row, table } from '../../rows'
import { mustBeAsSeen } from '../../seenState'

interface Work extends Row {
  Name: string
  /** The grant that must be there before. */
  ReportApproval_ID?: string
  AnnexFile?: string
  Sort: number | ''
  CirculationStatus: number | ''
}
interface Approval extends Ordered {
  Name: string
  /** The place of its stage. */
  CirculationStatus: number
  CirculationDate?: string
  ProjectReportApprovalWorks: Work[]
}
interface Template extends Row {
  Name: string
  /** Each holds the names of its works, with commas between them. */
  ReportApprovalTemplates: { Name: string; content: string }[]
}

const approvals = table<Approval>('ProjectReportApproval')
const templates = table<Template>('ReportApprovalVersion')
const order = manualOrder(approvals, ['NavToken'])

/** Works keep their ID and their stage, whatever the form makes of them; new ones get their own. */
function worksOf({ ID, ProjectReportApprovalWorks: sent }: Approval, scope: string, old?: Approval): Work[] {
  return parseList<Work>(sent).map((work, Sort) => {
    const known = parseList<Work>(old?.ProjectReportApprovalWorks).find(other => other.ID === work.ID)
    const before = work.ReportApproval_ID
    if (before === ID) throwHttpError('前置事项不能是该事项本身')
    // The prerequisite of a work may have been deleted meanwhile.
    if (before && before !== known?.ReportApproval_ID && !approvals.find(before, scope)) throwHttpError('前置事项不存在或已被删除')
    return { ...work, ID: known?.ID ?? newID(), Sort, CirculationStatus: known?.CirculationStatus ?? 0 }
  })
}

export default [
  // Whoever makes a template adds to them, and nobody changes those of others.
  area(templates, {
    ownedBy: 'everyone',
    readOnly: true,
    actions: {
      POST: ({ create }) => create(),
      'POST {project}/CreateReportApproval/{ID}'(call) {
        const scope = call.project.toLowerCase()
        if (!isInProject(call.user, scope)) throwHttpError('项目内不存在该用户', 403)
        const templates = parseList<Template['ReportApprovalTemplates'][number]>(call.record.ReportApprovalTemplates)
        return templates.map(({ Name, content }) => {
          const works = content.split(',').filter(Boolean)
          const approval = {
            ...newRecord({ ...call, scope }),
            ...{ Name, Remark: '', AnnexFile: '[]', ProjectState: 0, CirculationStatus: 0, Sort: 0 },
            NavToken: String(call.body.navtoken ?? ''),
            ProjectReportApprovalWorks: works.map((work, Sort) => ({
              ...{ ID: newID(), Name: work, ReportApproval_ID: '', AnnexFile: '[]', Remark: '', Sort, CirculationStatus: 0 }
            }))
          }
          return approvals.insert(scope, { ...approval, ...order.rules.beforeSave?.(approval, { ...call, scope }) })
        })
      }
    }
  }),
  area(approvals, {
    ...order.rules,
    approval: { as: ['ProjectReportApprovals'] },
    beforeSave: (approval, call, old) => ({
      ...order.rules.beforeSave?.(approval, call, old),
      CirculationStatus: old?.CirculationStatus ?? 0,
      ProjectReportApprovalWorks: worksOf(approval, call.scope, old)
    }),
    actions: {
      'PUT {ID}/MoveUpDown/{num}': ({ record, num, query }) => order.move(record, num === '1', query('Neighbour_ID')),
      'PUT {ID}/Circulate'({ record, body, shown }) {
        mustBeAsSeen(body.SeenState, record.CirculationStatus)
        const next = record.CirculationStatus + 1
        if (next >= CirculationStatus.length) throwHttpError('该事项已审批完成！')
        const date = String(body.circulationDate ?? '')
        if (Number.isNaN(Date.parse(date))) throwHttpError('请选择流转日期')
        return shown(approvals.update(record.ID, { CirculationStatus: next, CirculationDate: date }))
      }
    }
  })
]
