/** Whose calls the request layer sends, and what follows when the server no longer knows the session. */
import { ask } from './runtime/dialogs'
import { token } from './runtime/secrets'
import { relaunch } from './runtime/stack'
import { baseUrl } from './store/keys'
import { useUser } from './store/user'
import type { Session } from './utils/request'

export const loginPage = '/pages/login/login'

let asking = false
/** Once, however many calls were under way. */
async function expired(message: string): Promise<void> {
  if (asking) return
  asking = true
  const agreed = await ask({ title: '温馨提示', text: message })
  asking = false
  if (!agreed) return
  useUser().LogOut()
  relaunch(loginPage)
}

export const sessionCalls: Session = { baseUrl: () => baseUrl.value, token: token.get, expired }
