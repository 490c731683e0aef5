import { defineStore } from 'pinia'
import { computed } from 'vue'
import type { LoginUserInfo } from '@/entities/user'
import { password, token } from '@/runtime/secrets'
import { endLife } from '@/runtime/storage'
import { forgetRevisions } from '@/utils/request'
import { currentScope } from './currentScope'
import { loginUser } from './keys'
import { clearSharedLists } from './sharedLists'

const nobody: LoginUserInfo = { UserID: '', UserName: '', OrganizationsID: '' }

/** The logged-in user. */
export const useUser = defineStore('user', () => {
  const LoginUserInfo = computed(() => loginUser.value ?? nobody)

  function SET_LOGINGUSER(user: LoginUserInfo): void {
    loginUser.value = user
  }

  /** Ends the session, and removes the user's persisted values except those that the next login needs. */
  function LogOut(): void {
    endLife('login')
    clearSharedLists()
    forgetRevisions()
    token.set('')
    password.set('')
  }

  return {
    LoginUserInfo,
    UserID: computed(() => LoginUserInfo.value.UserID),
    UserName: computed(() => LoginUserInfo.value.UserName),
    Organization_ID: computed(() => LoginUserInfo.value.OrganizationsID),
    /** The chosen project; in OA mode the chosen organisation. */
    ProjectID: computed(() => currentScope.project?.ID ?? currentScope.organisation),
    SET_LOGINGUSER,
    LogOut
  }
})
