/** Gives the request layer the server's address and the token, and asks for a login when the session has ended. */
import { loginPage } from './common/pages'
import { showConfirm } from './runtime/dialogs'
import { currentPage } from './runtime/pages'
import { token } from './runtime/secrets'
import { openPage } from './runtime/stack'
import { baseUrl } from './store/keys'
import type { Session } from './utils/request'

let asking = false
/** Once, however many calls were under way. The login opens above what the user was at, so that nothing typed is lost. */
function expired(message: string): boolean {
  // There only the login itself has something to say, and it is sent without a token.
  if (currentPage()?.path === loginPage) return !!token.get()
  if (!asking) {
    asking = true
    void showConfirm({ caption: '温馨提示', title: message, confirmText: '登录' }).then(agreed => {
      asking = false
      if (agreed) openPage(loginPage)
    })
  }
  return true
}

/** Most users type the server's address without "https://". */
function useHttps(origin: string): void {
  baseUrl.value = baseUrl.value.replace(/^http:\/\/[^/]+/, origin)
}

export const sessionCalls: Session = { baseUrl: () => baseUrl.value, token: token.get, expired, useHttps }
