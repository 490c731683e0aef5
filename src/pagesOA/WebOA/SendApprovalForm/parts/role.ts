import { GetRoleModuleKey } from '@/api/ApprovalFormList'
import { orzCurrentUser } from '@/store/keys'

export const refusal = '该角色没有发起审批权限'

/** Forms that an organisation has designed are for the roles that it names. */
export async function maySend(OrganizeInfoID = '', form = ''): Promise<boolean> {
  const role = orzCurrentUser.value?.Role as { RoleID?: string } | null | undefined
  const keys = await GetRoleModuleKey({ OrganizeInfoID, roleID: role?.RoleID, navToken: form, WorkNav_ID: '' })
  return keys.length > 0
}
