/** Payments under audit. */
import type { PayRecord } from '@/entities/payment'
import { as, get, rows } from './endpoint'

export const GetAllPayRecord = get('/api/Pro/{ProjectInfo_ID}/ProjectPaymentSummary/GetAllPayRecord', rows)
export const GetContractPayRecord = get.bare('/api/Pro/{ProjectID}/ProjectContractPayRecord/{PrimaryKeyValue}', as<PayRecord | null>())
