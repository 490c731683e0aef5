/** Payments under audit. */
import { get, rows } from './endpoint'

export const GetAllPayRecord = get('/api/Pro/{ProjectInfo_ID}/ProjectPaymentSummary/GetAllPayRecord', rows)
export const GetContractPayRecord = get.bare('/api/Pro/{ProjectID}/ProjectContractPayRecord/{PrimaryKeyValue}')
