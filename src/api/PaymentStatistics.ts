/** Payments by type of contract. */
import { get, listOf } from './endpoint'

/**
 * Keys of the amounts in a summary row. Each may be absent or null, so check before adding up.
 */
type Amount = 'ConfirmMoney' | 'PaymentMoney' | 'ActualAmount' | 'HandFillAmount'

export const getPaymentSummary = get.bare(
  '/api/{ProjectInfo_ID}/Report/ProjectPaymentSummary',
  listOf<{ Type: string } & Partial<Record<Amount, number | null>>>()
)
