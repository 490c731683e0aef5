import {
  GetBidProjectBilling,
  GetBidProjectInfo,
  GetBidProjectInvoice,
  GetBidProjectReceivable,
  GetBidProjectReceivablePlan,
  GetZBReceivablePlansStatistics
} from '@/api/BidPro'
import { collections } from './collections'

/** Also used for tenders and investment consulting, whose receivables are stored with those of bid agency. */
export const bidCollections = collections('/pagesOA/ZbWorkSpace/ProjectPayment', {
  project: GetBidProjectInfo,
  totals: GetZBReceivablePlansStatistics,
  plans: GetBidProjectReceivablePlan,
  billings: GetBidProjectBilling,
  invoices: GetBidProjectInvoice,
  receipts: GetBidProjectReceivable
})
