/** Supervision. */
import type { WorkMenuItem } from '@/entities/menu'
import type { OrzMember } from '@/entities/user'
import { get, listOf, named, optional, rows } from './endpoint'

/**
 * The URL fixes the order by `Sort`, ascending. The tender module exports a function of the same
 * name with another path and no such order, so mind the import.
 */
export const GetUserWorksAndNaves = get.bare('/api/SuperPro/{ProjectInfo_ID}/WorkNav/GetUserNaves?order=Sort asc', listOf<WorkMenuItem>())
export const GetInfoExtend = get.bare('/api/SuperPro/{ProjectInfo_ID}/InfoExtend')
/**
 * Read with `optional()`, as is the archive below, while `GetInfoExtend` passes no reader.
 */
export const GetSupervisionProjectContractRelation = get.bare(
  '/api/SuperPro/{ProjectInfo_ID}/SupervisionProjectContractRelation',
  optional()
)
export const GetSupervisionProjectArchive = get.bare('/api/SuperPro/{ProjectInfo_ID}/SupervisionProjectArchive', optional())
/**
 * The only call here that takes the organisation as `OrzID`; the others go by project.
 */
export const GetMember = get.bare('/api/Orz/Gobal/{OrzID}/Member', listOf<OrzMember>())

export const getSupervisionProjectFileClass = get('/api/SuperPro/{ProjectInfo_ID}/SupervisionProjectFileClass', rows)
export const getSupervisionFile = get('/api/SuperPro/{ProjectInfo_ID}/SupervisionProjectFile', rows)

export const getSupervisionProjectDurationVersion = get('/api/SuperPro/{ProjectInfo_ID}/SupervisionProjectDurationVersion', named)
export const getSupervisionProjectDuration = get('/api/SuperPro/{ProjectInfo_ID}/SupervisionProjectDuration', rows)
