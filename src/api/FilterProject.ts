/** The organisation's projects. */
import type { WorkMenuItem } from '@/entities/menu'
import { type Flags, get, type ListQuery, listOf, named, paged, rows, verb } from './endpoint'

/**
 * No placeholder in the path, so no organisation is chosen there, unlike in GetZJProjectList.
 */
export const GetProjectInfo = get('/api/Pro/ProjectInfo/Member', rows)
export const GetZJProjectList = get('/api/Orz/{Organization_ID}/ProjectInfo/ProjectList', paged)
/**
 * A read that is sent as POST, with its parameters declared as query. The result is paged like
 * GetZJProjectList.
 */
export const GetProjectProgress = verb<ListQuery & Flags>('POST', 'query', { once: false })(
  '/api/Orz/{Organization_ID}/ProjectInfo/CostPro/ProjectProgress',
  paged
)

export const GetProjectMenuInfo = get('/api/CurrentUser/GetProjectMenuInfo', listOf<WorkMenuItem>())
/**
 * Yields plain strings, not records.
 */
export const GetAllWorkNavName = get('/api/Orz/Gobal/{orgID}/GetAllWorkNavName', listOf<string>())
export const GetUnitList = get.bare('/api/Orz/Gobal/{orgID}/UnitList', named)
