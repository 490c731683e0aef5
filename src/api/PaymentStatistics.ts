/** Payments by type of contract. */
import { as, get } from './endpoint'

export const getPaymentSummary = get.bare(
  '/api/{ProjectInfo_ID}/Report/ProjectPaymentSummary',
  as<({ Type: string } & Record<string, unknown>)[]>()
)
