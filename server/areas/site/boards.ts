/** Dashboards and what else a project shows of itself. */
import { plain } from '../../area'

export default [
  ...plain('ProjectNews', { entered: ['CreatedTime'] }),
  ...plain('ProjectCustomPanel ProjectCustomizePhonePage ProjectSurveyInfo', { readOnly: true })
]
