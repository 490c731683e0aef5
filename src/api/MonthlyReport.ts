/** Daily, weekly and monthly reports. */
import { del, get, post, put, rows } from './endpoint'

/**
 * Reports are addressed through their project. List and creation share one path, while a change
 * names the record as `ID` and a deletion as `id`, in lower case.
 */
export const getProjectMonthly = get.apart('/api/Pro/{ProjectInfo_ID}/ProjectMonthly', rows)
export const addProjectMonthly = post('/api/Pro/{ProjectInfo_ID}/ProjectMonthly')
export const setProjectMonthly = put('/api/Pro/{ProjectInfo_ID}/ProjectMonthly/{ID}')
export const deleteProjectMonthly = del('/api/Pro/{ProjectInfo_ID}/ProjectMonthly/{id}')

export const getProjectCustomizePhonePage = get.bare('/api/Pro/{ProjectInfo_ID}/ProjectCustomizePhonePage', rows)
