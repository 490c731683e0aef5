/** What a project puts out to tender. */
import { plain } from '../../area'

export default [
  ...plain('ProjectContractPlan'),
  ...plain('ProjectBid', { shape: 'List' }),
  ...plain('ProjectBidStart', { shape: 'List', approval: { as: ['ProjectBidStarts'] } }),
  ...plain('ProjectAwardedContract ProjectBidFile ProjectBidNotice ProjectBidOpen ProjectBidRegistrationInfo', { readOnly: true })
]
