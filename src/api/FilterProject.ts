/** The organisation's projects. */
import type { WorkMenuItem } from '@/entities/menu'
import { as, type Flags, get, type ListQuery, named, paged, rows, verb } from './endpoint'

export const GetProjectInfo = get('/api/Pro/ProjectInfo/Member', rows)
export const GetZJProjectList = get('/api/Orz/{Organization_ID}/ProjectInfo/ProjectList', paged)
export const GetProjectProgress = verb<ListQuery & Flags>('POST', 'query')(
  '/api/Orz/{Organization_ID}/ProjectInfo/CostPro/ProjectProgress',
  paged
)

export const GetProjectMenuInfo = get('/api/CurrentUser/GetProjectMenuInfo', as<WorkMenuItem[]>())
export const GetAllWorkNavName = get('/api/Orz/Gobal/{orgID}/GetAllWorkNavName', as<string[]>())
export const GetUnitList = get.bare('/api/Orz/Gobal/{orgID}/UnitList', named)
