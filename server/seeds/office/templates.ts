/** Patterns that the sites' records are made from. */
import { approvalTemplates } from '../site/approvals'
import { assessmentTemplates } from '../site/assessments'
import { measurementTemplates } from '../site/measurements'
import { formTemplates } from '../site/reports'

export default [approvalTemplates, assessmentTemplates, measurementTemplates, formTemplates]
