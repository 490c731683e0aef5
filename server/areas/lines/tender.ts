/** Tenders that the organisation takes part in. */
import { area, plainAreas } from '../../area'
import { registrationRules } from '../../lineProjects/registration'
import { type Row, table } from '../../rows'

/**
 * The opening date and place are kept on the bidders' rows, although the answer gives them once
 * for the whole list.
 */
interface Bid extends Row {
  OpenDate?: string
  OpenAddress?: string
}
const bids = table<Bid>('TenderProjectBidInfo')

export default [
  ...plainAreas(
    `TenderProjectArchive TenderProjectBidResult TenderProjectFile TenderProjectRefund
    TenderProjectRegistration TenderProjectSecurityDeposit TenderProjectSubmit TenderRaiseDoubts`,
    { shape: 'record', readOnly: true }
  ),
  ...plainAreas('TenderProjectInfo', { shape: 'record', readOnly: true, ...registrationRules }),
  ...plainAreas('TenderProjectQuotes', { readOnly: true }),
  /** All bidders, and where their bids were opened. */
  area(bids, {
    readOnly: true,
    actions: {
      // The first row supplies the date and place, so differing values in later rows show up only
      // inside List. Without bidders the answer is null, not an object with an empty List.
      GET({ scope }) {
        const List = bids.all(scope)
        const [first] = List
        return first ? { OpenDate: first.OpenDate, OpenAddress: first.OpenAddress, List } : null
      }
    }
  })
]
