/** Tenders that the organisation takes part in. */
import { plain } from '../../area'

export default [
  ...plain(
    `TenderProjectArchive TenderProjectBidResult TenderProjectFile TenderProjectInfo TenderProjectRefund
    TenderProjectRegistration TenderProjectSecurityDeposit TenderProjectSubmit TenderRaiseDoubts`,
    { shape: 'record', readOnly: true }
  ),
  ...plain('TenderProjectQuotes', { readOnly: true }),
  ...plain('TenderProjectBidInfo', { shape: 'List', readOnly: true })
]
