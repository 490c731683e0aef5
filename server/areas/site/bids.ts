/** What a project puts out to tender. */
import { plain } from '../../area'

export default [
  ...plain('ProjectContractPlan'),
  ...plain('ProjectBid ProjectBidStart', { shape: 'List' }),
  ...plain('ProjectAwardedContract ProjectBidFile ProjectBidNotice ProjectBidOpen ProjectBidRegistrationInfo', { readOnly: true })
]
