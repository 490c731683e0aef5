/** Investment consulting. */
import type { WorkMenuItem } from '@/entities/menu'
import { get, listOf, optional, rows } from './endpoint'

/**
 * The order by Sort is fixed in the URL.
 */
export const GetUserWorksAndNaves = get.bare(
  '/api/InvestPro/{ProjectInfo_ID}/WorkNav/GetUserWorksAndNaves?order=Sort asc',
  listOf<WorkMenuItem>()
)
export const GetProcess = get('/api/InvestPro/{ProjectInfo_ID}/WorkNav/GetProcess', rows)

export const GetProjectInfo = get.bare('/api/InvestPro/{ProjectInfo_ID}/ProjectInfo')
/**
 * Oldest first, with a filter that holds for every row; GetExpertReview does the same.
 */
export const GetCompiling = get('/api/InvestPro/{ProjectInfo_ID}/Compiling?order=CreatedTime asc&where=1=1', rows)
export const GetExpertReview = get('/api/InvestPro/{ProjectInfo_ID}/ExpertReview?order=CreatedTime asc&where=1=1', rows)
export const GetManuscript = get.bare('/api/InvestPro/{ProjectInfo_ID}/Manuscript')
/**
 * The project may have no archive record yet, so callers must handle an empty result.
 * GetManuscript is not declared that way.
 */
export const GetProjectArchive = get.bare('/api/InvestPro/{ProjectInfo_ID}/ProjectArchive', optional())
