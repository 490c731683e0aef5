/** Dashboards and what else a project shows of itself. */
import { plain } from '../../area'

export default [
  ...plain('ProjectNews', { entered: ['CreatedTime'], approval: { as: ['ProjectNews'] } }),
  ...plain('ProjectCustomPanel ProjectCustomizePhonePage ProjectSurveyInfo', { readOnly: true })
]
