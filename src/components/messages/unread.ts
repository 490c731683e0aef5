/** The number of unread messages. Update it as soon as the user reads a message. */
import { GetCountByUserID } from '@/api/SystemNotice'
import { persistedRef } from '@/runtime/storage'
import { currentScope } from '@/store/currentScope'
import { mode } from '@/store/keys'
import { where } from '@/utils/where'

export const unread = persistedRef('unreadMessages', 0)

/** In office mode, only messages of the current organisation are counted. */
export const ofOrganisation = () => (mode.value === 'OA' ? { WorkNav_ID: currentScope.organisation } : {})

export async function countUnread(): Promise<void> {
  const query = { where: where`1=1`, IsOrz: true, isRead: false, take: 500, ...ofOrganisation() }
  unread.value = await GetCountByUserID(query, { quiet: true })
}
