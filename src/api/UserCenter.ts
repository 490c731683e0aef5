/** The user's tasks, notices and calendar in the office. */
import type { Reminder } from '@/entities/reminder'
import type { ApprovalRow } from '@/entities/workflow'
import { type AnyRecord, as, del, get, listOf, post, put } from './endpoint'

const works = as<{ Works: AnyRecord[]; Count: number }>()

export const GetOrzProjectNotification = get('/api/CostUserCenter/GetOrzProjectNotification', works)
/** `apiHttp` selects the business line: GetCostProjectWorks, GetBidProjectWorks, GetTenderProjectWorks or GetPInProjectWorks. */
export const GetCostProjectWorks = get('/api/CostUserCenter/{apiHttp}', works)
export const GetInstance = get('/api/UserCenter/Instance', as<{ Data: ApprovalRow[]; Count: number }>())

export const getCalendar = get('/api/System/Calendar', listOf<Reminder>())
export const AddCalendar = post('/api/System/Calendar')
export const editCalendar = put('/api/System/Calendar/{ID}')
export const delCalendar = del('/api/System/Calendar/{ID}')
