/** The user's rights. Pages hide what the user can't do; the server checks each request itself. */
import { getRoleMenu } from '@/api/menu'
import { ApiError } from '@/utils/request'
import { fromHost } from './host'
import type { Rights } from './menus'
import { M_bt_tishi, M_error } from './messages'

/** Whether the user lacks a right. True if the rights are unknown. */
const limit = (rights: Rights | undefined, key: string): boolean => !(rights?.IsCreater || rights?.Data?.includes(key))
/** Whether the user lacks a right in the project. With `onlyCreator`, only the project's creator has it. */
export const IsHasLimit = (key: string, onlyCreator = false): boolean =>
  onlyCreator ? !fromHost('OtherNav')?.IsCreater : limit(fromHost('OtherNav'), key)
/** Whether the user lacks a right in the organisation. */
export const IsOrzNavLimit = (key: string): boolean => limit(fromHost('Orz_UserMenuKey'), key)
/** Whether the user lacks a right in the system. Always false. */
export const IsSysNavLimit = (_key: string): boolean => false

/** The user's rights in a menu, from the server. */
export async function RoleMenu(projectID: string, MenuName: string) {
  try {
    return await getRoleMenu({ projectID, MenuName }, { quiet: true })
  } catch (error) {
    if (error instanceof ApiError && error.status === 401) {
      await M_bt_tishi('登录超时，请重新登录！')
      location.assign('/Systems/Home/Login')
    } else if (error instanceof ApiError) M_error(error.message)
    throw error
  }
}
