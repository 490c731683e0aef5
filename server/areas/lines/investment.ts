/** Investment consulting. */
import { plainAreas } from '../../area'
import { registrationRules } from '../../lineProjects/registration'

/**
 * The rules for InvestPro/ProjectInfo are spread last, so a key in them wins over an option of the
 * same name before it.
 */
export default [
  ...plainAreas('InvestPro/Compiling InvestPro/ExpertReview InvestPro/ProjectArchive', { readOnly: true }),
  ...plainAreas('InvestPro/Manuscript', { shape: 'record', readOnly: true }),
  ...plainAreas('InvestPro/ProjectInfo', { shape: 'record', readOnly: true, ...registrationRules })
]
