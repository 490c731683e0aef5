/** Investment consulting. */
import { plain } from '../../area'

export default [
  ...plain('InvestPro/Compiling InvestPro/ExpertReview InvestPro/ProjectArchive', { readOnly: true }),
  ...plain('InvestPro/Manuscript InvestPro/ProjectInfo', { shape: 'record', readOnly: true })
]
