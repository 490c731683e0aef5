/** Dashboards and other presentations of a project. */
import { plainAreas } from '../../area'

export default [
  ...plainAreas('ProjectNews', { entered: ['CreatedTime'], approval: { as: ['ProjectNews'] } }),
  ...plainAreas('ProjectCustomPanel ProjectCustomizePhonePage ProjectSurveyInfo', { readOnly: true })
]
