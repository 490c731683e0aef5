/*
 * Binds the shared collection pages to the endpoints for cost projects. The folder given here is
 * the one in which the plan, billing and invoice pages look for their successors.
 */
import {
  GetCostProjectBilling,
  GetCostProjectInfo,
  GetCostProjectInvoice,
  GetCostProjectReceivable,
  GetCostProjectReceivablePlan,
  GetReceivablePlansStatistics
} from '@/api/CostPro'
import { collections } from './collections'

export const costCollections = collections('/pagesOA/WorkSpace/ProjectPayment/projectManage', {
  project: GetCostProjectInfo,
  totals: GetReceivablePlansStatistics,
  plans: GetCostProjectReceivablePlan,
  billings: GetCostProjectBilling,
  invoices: GetCostProjectInvoice,
  receipts: GetCostProjectReceivable
})
