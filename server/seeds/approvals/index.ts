/** Approval templates, and the approvals of the demo records. */

export { attendance, punches } from './attendance'
export { storeCustomForms as customForms } from './forms'
export { officeApprovals, projectApprovals } from './instances'
export { workflowTemplates } from './templates'
