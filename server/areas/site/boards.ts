/** Dashboards and other presentations of a project. */
import { news, newsSummary } from '@/entities/news'
import { readSummary } from '@/entities/summary'
import { plainAreas } from '../../area'

/**
 * Only news takes part in approval, with a summary read from the fields of its entity; the other
 * three are marked read-only.
 */
export default [
  ...plainAreas('ProjectNews', { entered: ['CreatedTime'], approval: { as: ['ProjectNews'], summary: readSummary(news, newsSummary) } }),
  ...plainAreas('ProjectCustomPanel ProjectCustomizePhonePage ProjectSurveyInfo', { readOnly: true })
]
