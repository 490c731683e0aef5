/** Provides the request layer with the server's URL and the token, and opens the login page when the session has expired. */
import { loginPage } from './common/pages'
import { showConfirm } from './runtime/dialogs'
import { currentPage } from './runtime/pages'
import { token } from './runtime/secrets'
import { openPage } from './runtime/stack'
import { baseUrl, loginUser } from './store/keys'
import type { Session } from './utils/request'

let asking = false
/** Runs once, even if several requests fail. The login page opens over the current page, so that no input is lost. */
function openLoginAgain(message: string): boolean {
  // On the login page, only the login request itself reports errors. It is sent without a token.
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

export const sessionCalls: Session = {
  baseUrl: () => baseUrl.value,
  token: token.get,
  userID: () => loginUser.value?.UserID,
  onExpired: openLoginAgain,
  useHttps
}
