/** Bid agency. */
import { plain } from '../../area'

export default [
  ...plain(
    `BidProjectArchive BidProjectBilling BidProjectFile BidProjectFileClass BidProjectFileSettlementFee BidProjectInvoice
    BidProjectPublicity BidProjectReceivable BidProjectReceivablePlan BidProjectRegistrationDetail BidProjectTenderDoc`,
    { readOnly: true }
  ),
  ...plain('BidProjectContract BidProjectInfo BidProjectOpenBid BidProjectRegistration', { shape: 'record', readOnly: true })
]
