/** Grants of authorities, which stand in an order of the user's own. */
import { area, plain } from '../../area'
import { type Ordered, places } from '../../places'
import { table } from '../../rows'

const approvals = table<Ordered>('ProjectReportApproval')
const approvalOrder = places(approvals, ['NavToken'])

export default [
  // Patterns for everybody's grants: whoever makes one adds to them, and nobody changes those of others.
  area(table('ReportApprovalVersion'), { ownedBy: 'everyone', readOnly: true, actions: { POST: ({ create }) => create() } }),
  ...plain('ProjectProcessPlanSchemes', { readOnly: true }),
  area(approvals, {
    ...approvalOrder.rules,
    approval: { as: ['ProjectReportApprovals'] },
    actions: { 'PUT {ID}/MoveUpDown/{num}': ({ record, num }) => approvalOrder.move(record, num === '1') }
  })
]
