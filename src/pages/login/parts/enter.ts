/** Logs a user in, and stores the session. */
import { login } from '@/api/user'
import type { LoginUserInfo } from '@/entities/user'
import { hideLoading, showLoading, showMessage } from '@/runtime/dialogs'
import { password as keptPassword, token } from '@/runtime/secrets'
import { relaunch } from '@/runtime/stack'
import { account, loginUser, mode, pushId } from '@/store/keys'
import { versionConfig } from '@/store/tabs'
import { useUser } from '@/store/user'
import { ApiError } from '@/utils/request'
import { unanswered } from '@/utils/request/answer'

/** Tells the server whether the user has typed the password, or the app has repeated the last login. */
export const LoginType = { typed: 1, repeated: 2 } as const

export const openFrame = (): void => relaunch(versionConfig(mode.value).tabPath)

export async function enter(name: string, password: string, loginType: number): Promise<void> {
  showLoading('登录中')
  // Without the old token, an error can only concern this login.
  token.set('')
  try {
    // Nothing responds at many a mistyped URL, and the loading mask keeps the user from correcting it.
    const session = await login({ name, password, deviceToken: pushId.value, loginType }, { timeout: 30_000 })
    if (!session?.Token) {
      showMessage({ text: unanswered })
      throw new ApiError(unanswered)
    }
    const { Token, ...user } = session
    // Deletes the data of the previous user.
    if (loginUser.value?.UserID !== user.UserID) useUser().LogOut()
    account.value = { name }
    keptPassword.set(password)
    token.set(Token)
    const Organizations = user.Organizations ?? []
    useUser().SET_LOGINGUSER({ ...user, Organizations, OrganizationsID: Organizations[0]?.ID ?? '' } satisfies LoginUserInfo)
  } finally {
    hideLoading()
  }
}
