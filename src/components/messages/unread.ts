/** How many messages wait for the user: the number on the bells, which goes down at once when he reads one. */
import { ref } from 'vue'
import { GetCountByUserID } from '@/api/SystemNotice'
import { currentScope } from '@/store/currentScope'
import { mode } from '@/store/keys'
import { where } from '@/utils/where'

export const unread = ref(0)

/** In the office only messages of the chosen organisation concern the user. */
export const ofOrganisation = () => (mode.value === 'OA' ? { WorkNav_ID: currentScope.organisation } : {})

export async function countUnread(): Promise<void> {
  const query = { where: where`1=1`, IsOrz: true, isRead: false, take: 500, ...ofOrganisation() }
  unread.value = await GetCountByUserID(query, { quiet: true })
}
