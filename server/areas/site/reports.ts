/** Reports, forms and finished documents. */
import { plain } from '../../area'

export default [...plain('ProjectForm ProjectMonthly ProjectReportFile'), ...plain('FormTemplate', { readOnly: true })]
