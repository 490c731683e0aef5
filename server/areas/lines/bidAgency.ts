/** Bid agency. */
import { plainAreas } from '../../area'

export default [
  ...plainAreas(
    `BidProjectArchive BidProjectFile BidProjectFileClass BidProjectFileSettlementFee BidProjectPublicity
    BidProjectRegistrationDetail BidProjectTenderDoc`,
    { readOnly: true }
  ),
  ...plainAreas('BidProjectContract BidProjectInfo BidProjectOpenBid BidProjectRegistration', { shape: 'record', readOnly: true })
]
