/** The number of unread messages. */
import { GetCountByUserID } from '@/api/SystemNotice'
import { createTurns } from '@/common/turns'
import { persistedRef } from '@/runtime/storage'
import { currentScope } from '@/store/currentScope'
import { mode } from '@/store/keys'
import { where } from '@/utils/where'

export const unread = persistedRef('unreadMessages', 0)

/** In office mode, only messages of the current organisation are counted. */
export const ofOrganisation = () => (mode.value === 'OA' ? { WorkNav_ID: currentScope.organisation } : {})

const turns = createTurns()

/** Loads the number. Call it again after the user has read a message: a count that was requested before still contains it. */
export async function countUnread(): Promise<void> {
  const isLast = turns.begin()
  const query = { where: where`1=1`, IsOrz: true, isRead: false, take: 500, ...ofOrganisation() }
  const count = await GetCountByUserID(query, { quiet: true })
  if (isLast()) unread.value = count
}
