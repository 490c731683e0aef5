/** The user's menus and projects, and the posts from the site. */
import type { MenuAnswer } from '@/common/menuTree'
import type { WorkMenuItem } from '@/entities/menu'
import type { ProjectItem } from '@/entities/project'
import { request } from '@/utils/request'
import { type AnyRecord, as, type CallOptions, delWithBody, done, get, listOf, post, postAnytime, rows, withLists } from './endpoint'

export const UserMenuKeys = get(
  '/api/CurrentUser/UserMenuKeys?Order=Sort asc',
  withLists<{ IsCreater: boolean; WorkNavList: WorkMenuItem[] }>('WorkNavList')
)
export const projectInfo = get('/api/CurrentUser/GetProjectMenuInfo', withLists<MenuAnswer>('navList', 'workList'))

/** The user's rights in a menu of the desktop client. */
export const getRoleMenu = get('/api/{projectID}/RoleMenu', listOf<{ MenuName: string }>())

export const zjprojectNew = get('/api/Orz/{orzID}/ProjectInfo/GetQZProjectByUser', withLists<{ List: ProjectItem[] }>('List'))

export const xcdt = get('/api/Pro/{id}/ProjectDynamic', rows)
/** Likes a post, or removes the like. Resolves to JSON text with the users who like it. */
export const dz = postAnytime.anyState('/api/Pro/{proid}/ProjectDynamic/{id}/Like?bol={bol}', as<string>())
export const comment = post.anyState('/api/Pro/{proid}/ProjectDynamic/{id}/Comment', done)
export const delReply = delWithBody.anyState('/api/Pro/{proid}/ProjectDynamic/{ID}/Comment/{replyId}')
export const delxcdt = delWithBody('/api/Pro/{proid}/ProjectDynamic/{id}')

/** Publishes a post. The endpoint in `apiUrl` determines how its photos get their watermark. */
export const releaseCategory = (post: { apiUrl: string; [field: string]: unknown }, options?: CallOptions) =>
  request<AnyRecord>({ url: post.apiUrl, method: 'POST', body: post, ...options })
