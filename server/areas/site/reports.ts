/** Reports, forms and finished documents. */
import { plain } from '../../area'

export default [
  ...plain('ProjectForm', { approval: { as: ['ProjectForms'] } }),
  ...plain('ProjectReportFile', { approval: { as: ['ProjectReportFiles'] } }),
  ...plain('ProjectMonthly'),
  ...plain('FormTemplate', { readOnly: true })
]
