/** Bid agency. */
import { plainAreas } from '../../area'

export default [
  ...plainAreas(
    `BidProjectArchive BidProjectBilling BidProjectFile BidProjectFileClass BidProjectFileSettlementFee BidProjectInvoice
    BidProjectPublicity BidProjectReceivable BidProjectReceivablePlan BidProjectRegistrationDetail BidProjectTenderDoc`,
    { readOnly: true }
  ),
  ...plainAreas('BidProjectContract BidProjectInfo BidProjectOpenBid BidProjectRegistration', { shape: 'record', readOnly: true })
]
