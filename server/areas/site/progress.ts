/** Grants of authorities, and how far buildings have come. */
import { area, plain } from '../../area'
import { type Ordered, places } from '../../places'
import { table } from '../../rows'

const approvals = table<Ordered>('ProjectReportApproval')
const buildings = table<Ordered>('ProjectBuilding')
const approvalOrder = places(approvals, ['NavToken'])
const buildingOrder = places(buildings, ['NavToken'])

export default [
  ...plain('ProjectBuildingProgress'),
  // Patterns for everybody's grants: whoever makes one adds to them, and nobody changes those of others.
  area(table('ReportApprovalVersion'), { ownedBy: 'everyone', readOnly: true, actions: { POST: ({ create }) => create() } }),
  ...plain('ProjectProcessPlanSchemes', { readOnly: true }),
  area(approvals, {
    ...approvalOrder.rules,
    approval: { as: ['ProjectReportApprovals'] },
    actions: { 'PUT {ID}/MoveUpDown/{num}': ({ record, num }) => approvalOrder.move(record, num === '1') }
  }),
  area(buildings, {
    ...buildingOrder.rules,
    actions: {
      'GET {ID}/MoveUp': ({ record }) => buildingOrder.move(record, true),
      'GET {ID}/MoveDown': ({ record }) => buildingOrder.move(record, false)
    }
  })
]
