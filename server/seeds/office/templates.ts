/** Templates for records of the building sites. */
import { approvalTemplates } from '../site/approvals'
import { assessmentTemplates } from '../site/assessments'
import { measurementTemplates } from '../site/measurements'
import { formTemplates } from '../site/reports'

export default [approvalTemplates, assessmentTemplates, measurementTemplates, formTemplates]
