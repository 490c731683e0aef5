/** Approval templates, and the approvals of the demo records. */

export { storeAttendance, storePunches } from './attendance'
export { storeCustomForms } from './forms'
export { storeOfficeApprovals, storeProjectApprovals } from './instances'
export { storeWorkflowTemplates } from './templates'
