/** Payments by type of contract. */
import { get, listOf } from './endpoint'

export const getPaymentSummary = get.bare(
  '/api/{ProjectInfo_ID}/Report/ProjectPaymentSummary',
  listOf<{ Type: string } & Record<string, unknown>>()
)
