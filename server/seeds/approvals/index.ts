/** Who approves what, and the approvals that records have gone into. */

export { attendance, punches } from './attendance'
export { customForms } from './forms'
export { officeApprovals, projectApprovals } from './instances'
export { workflowTemplates } from './templates'
