/** From a name and a password to a session. */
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

/** How the server tells a typed login from the one that the app repeats by itself. */
export const LoginType = { typed: 1, repeated: 2 } as const

export const openFrame = (): void => relaunch(versionConfig(mode.value).tabPath)

export async function enter(name: string, password: string, loginType: number): Promise<void> {
  showLoading('登录中')
  // Whatever the server refuses now concerns this login, no older session.
  token.set('')
  try {
    const session = await login({ name, password, deviceToken: pushId.value, loginType })
    if (!session?.Token) {
      showMessage({ text: unanswered })
      throw new ApiError(unanswered)
    }
    const { Token, ...user } = session
    // Another user's data leave the phone.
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
