/** Payments under audit. */
import type { PayRecord } from '@/entities/payment'
import { get, listOf, optional } from './endpoint'

/** A contract with what has been applied for under it. */
interface Applied {
  Contracts: { ID: string; Name: string }
  Info: PayRecord[]
}
export const GetAllPayRecord = get('/api/Pro/{ProjectInfo_ID}/ProjectPaymentSummary/GetAllPayRecord', listOf<Applied>('Info'))
export const GetContractPayRecord = get.bare('/api/Pro/{ProjectID}/ProjectContractPayRecord/{PrimaryKeyValue}', optional<PayRecord>())
