/** Funds for safety. */
import { del, done, get, post, put, rows } from './endpoint'

/** Plans and their items in one list. */
export const getSafetyFundList = get.bare('/api/Pro/{ProjectInfo_ID}/SafetyFundPlan', rows)
export const addSafetyFund = post('/api/Pro/{ProjectInfo_ID}/SafetyFundPlan')
/**
 * AddDetails is a fixed word in the path, so the URL does not tell which plan the items belong to.
 */
export const AddDetails = post('/api/Pro/{ProjectInfo_ID}/SafetyFundPlan/AddDetails', done)
/**
 * A change names the record `ID`, the deletion below `id`.
 */
export const setSafetyFund = put('/api/Pro/{ProjectInfo_ID}/SafetyFundPlan/{ID}')
export const deleteSafetyFund = del('/api/Pro/{ProjectInfo_ID}/SafetyFundPlan/{id}')
