/** Safety lessons of the teams. */
import { del, get, post, put, rows, withLists } from './endpoint'

export const getTeamEducationList = get('/api/Pro/{ProjectInfo_ID}/TeamEducation', rows)
/**
 * One answer with two lists, both named for `withLists`: the days and the teams. `EduDate` may be
 * absent or null for a team, so check it before comparing it with `AllDays`.
 */
export const Statistics = get(
  '/api/Pro/{ProjectInfo_ID}/TeamEducation/Statistics',
  withLists<{ AllDays: string[]; Data: { Team: string; EduDate?: string[] | null }[] }>('AllDays', 'Data')
)
export const addTeamEducation = post('/api/Pro/{ProjectInfo_ID}/TeamEducation')
export const setTeamEducation = put('/api/Pro/{ProjectInfo_ID}/TeamEducation/{ID}')
export const deleteTeamEducation = del('/api/Pro/{projectID}/TeamEducation/{id}')
