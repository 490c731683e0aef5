/** Dashboards and what else a project shows of itself. */
import { plainAreas } from '../../area'

export default [
  ...plainAreas('ProjectNews', { entered: ['CreatedTime'], approval: { as: ['ProjectNews'] } }),
  ...plainAreas('ProjectCustomPanel ProjectCustomizePhonePage ProjectSurveyInfo', { readOnly: true })
]
