/** Bid agency. */
import { plainAreas } from '../../area'
import { registrationRules } from '../../lineProjects/registration'

/**
 * `BidProjectInfo` has its own call because only it takes the registration rules. They are spread
 * last, so an option they set wins over `shape` and `readOnly`.
 */
export default [
  ...plainAreas(
    `BidProjectArchive BidProjectFile BidProjectFileClass BidProjectFileSettlementFee BidProjectPublicity
    BidProjectRegistrationDetail BidProjectTenderDoc`,
    { readOnly: true }
  ),
  ...plainAreas('BidProjectContract BidProjectOpenBid BidProjectRegistration', { shape: 'record', readOnly: true }),
  ...plainAreas('BidProjectInfo', { shape: 'record', readOnly: true, ...registrationRules })
]
