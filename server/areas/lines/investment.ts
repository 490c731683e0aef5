/** Investment consulting. */
import { plainAreas } from '../../area'

export default [
  ...plainAreas('InvestPro/Compiling InvestPro/ExpertReview InvestPro/ProjectArchive', { readOnly: true }),
  ...plainAreas('InvestPro/Manuscript InvestPro/ProjectInfo', { shape: 'record', readOnly: true })
]
