import { GetRoleModuleKey } from '@/api/ApprovalFormList'
import { loadPart } from '@/components/frame/organisation'
import { orzCurrentUser } from '@/store/keys'

export const refusal = '该角色没有发起审批权限'

/** Only the roles that an organisation has selected can send its custom forms. */
export async function maySend(OrganizeInfoID = '', form = ''): Promise<boolean> {
  if (!orzCurrentUser.value) await loadPart('user')
  const role = orzCurrentUser.value?.Role as { RoleID?: string } | null | undefined
  const keys = await GetRoleModuleKey({ OrganizeInfoID, roleID: role?.RoleID, navToken: form, WorkNav_ID: '' })
  return keys.length > 0
}
