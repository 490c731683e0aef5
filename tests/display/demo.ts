/** Logs the gallery in to the local server, and loads the records that it shows. */
import { xcdt } from '@/api/menu'
import { login } from '@/api/user'
import { readPost } from '@/entities/dynamic'
import { token } from '@/runtime/secrets'
import { sessionCalls } from '@/session'
import { useUser } from '@/store/user'
import { request, setSession } from '@/utils/request'
import { where } from '@/utils/where'

/**
 * The order matters: the session's calls are set before the login, and the token before the
 * projects are asked for. Returns the ID of the first project, or an empty string if there is
 * none.
 */
export async function enterDemo() {
  setSession(sessionCalls)
  const { Token, ...user } = await login({ name: 'site', password: 'demo123', deviceToken: '', loginType: 1 })
  token.set(Token)
  useUser().SET_LOGINGUSER({ ...user, OrganizationsID: '' })
  const { List } = await request<{ List: { ID: string }[] }>({ url: `/api/Orz/${user.OrzID}/ProjectInfo/GetQZProjectByUser` })
  return List[0]?.ID ?? ''
}

/**
 * Asks for at most 12 posts of one category, newest first.
 */
export const readFeed = async (project: string) =>
  (await xcdt({ id: project, where: where`DynamicCategory=${'现场动态'}`, order: 'CreatedTime desc', take: 12 })).map(readPost)
