/** The user's tasks, notices and calendar in the office. */
import type { Reminder } from '@/entities/reminder'
import type { ApprovalRow } from '@/entities/workflow'
import { type AnyRecord, del, get, listOf, post, put, withLists } from './endpoint'

const works = withLists<{ Works: AnyRecord[]; Count: number }>('Works')

export const GetOrzProjectNotification = get('/api/CostUserCenter/GetOrzProjectNotification', works)
/** `apiHttp` selects the business line: GetCostProjectWorks, GetBidProjectWorks, GetTenderProjectWorks or GetPInProjectWorks. */
export const GetCostProjectWorks = get('/api/CostUserCenter/{apiHttp}', works)
export const GetInstance = get('/api/UserCenter/Instance', withLists<{ Data: ApprovalRow[]; Count: number }>('Data'))

export const getCalendar = get('/api/System/Calendar', listOf<Reminder>())
export const AddCalendar = post('/api/System/Calendar')
export const editCalendar = put('/api/System/Calendar/{ID}')
export const delCalendar = del.anyState('/api/System/Calendar/{ID}')
