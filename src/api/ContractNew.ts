/** Contracts, their changes and agreements. */
import { get, post, put, rows } from './endpoint'

export const getProjectContract = get('/api/Pro/{ProjectInfo_ID}/ProjectContract', rows)
/**
 * Reads a single contract at the address that setContract writes to, so both need the same two
 * IDs.
 */
export const GetProjectContractDetail = get('/api/Pro/{ProjectInfo_ID}/ProjectContract/{ID}')
export const getAllProjectContract = get.apart('/api/Pro/{ProjectInfo_ID}/ProjectContract/GetAll', rows)
export const addContract = post('/api/Pro/{ProjectInfo_ID}/ProjectContract')
export const setContract = put('/api/Pro/{ProjectInfo_ID}/ProjectContract/{ID}')

/**
 * Changes live under ProjectAlteration, not under ProjectContract, and the path asks for them
 * grouped.
 */
export const getDyConstructChange = get('/api/Pro/{ProjectInfo_ID}/ProjectAlteration/GroubyInContractor', rows)
export const getProjectContractAgreement = get('/api/Pro/{ProjectInfo_ID}/ProjectContractAgreement', rows)
