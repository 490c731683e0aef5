/** The current organisation, with the user's menu and role there, and its settings. All pages of OA mode need them. */
import { GetTransferOrz, getOrzSetting } from '@/api/commons'
import { UserMenuKeys } from '@/api/menu'
import type { NamedID } from '@/entities/user'
import { chooseOrganisation, currentScope } from '@/store/currentScope'
import { loginUser, orzAdminStatus, orzCurrentUser, orzSetting, userMenuKeys } from '@/store/keys'

/** The organisations that the user belongs to. */
export const organisations = (): readonly NamedID[] => loginUser.value?.Organizations ?? []

/** Loads the menu, role and settings of the current organisation. Ignores responses for a previous one. */
export async function loadOrganisation(): Promise<void> {
  const organisationID = currentScope.organisation
  const keep = async <T>(request: Promise<T>, store: (answer: T) => void) => {
    const answer = await request
    if (currentScope.organisation === organisationID) store(answer)
  }
  await Promise.all([
    keep(UserMenuKeys({ orzID: organisationID, MenuLevel: 1, MenuType: 0 }), menu => {
      userMenuKeys.value = menu
      orzAdminStatus.value = menu.IsCreater
    }),
    keep(GetTransferOrz({ OrganizationsID: organisationID, WorkNav_ID: '' }), user => {
      orzCurrentUser.value = user
    }),
    keep(getOrzSetting({ projectID: organisationID }), settings => {
      orzSetting.value = settings
    })
  ])
}

export function enterOrganisation(one: NamedID): Promise<void> {
  // Permissions in one organisation don't apply to another.
  for (const key of [userMenuKeys, orzAdminStatus, orzCurrentUser, orzSetting]) key.remove()
  chooseOrganisation(one)
  return loadOrganisation()
}

/** When the app starts: the organisation that was chosen last, if the user still belongs to it, otherwise their own. */
export async function startOrganisation(): Promise<void> {
  const all = organisations()
  const last = currentScope.organisationName && all.find(({ ID }) => ID === currentScope.organisation)
  const own = all.find(({ ID }) => ID === loginUser.value?.OrzID) ?? all[0]
  if (last) await loadOrganisation()
  else if (own) await enterOrganisation(own)
  else chooseOrganisation(undefined)
}
