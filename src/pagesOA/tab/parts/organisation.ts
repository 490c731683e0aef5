/** The organisation that the user works in, and what every page of its office needs: his menu there, his role, and the settings. */
import { GetTransferOrz, getOrzSetting } from '@/api/commons'
import { UserMenuKeys } from '@/api/menu'
import type { NamedID } from '@/entities/user'
import type { Stored } from '@/runtime/storage'
import { choose, chosen } from '@/store/chosen'
import { loginUser, orzAdminStatus, orzCurrentUser, orzSetting, userMenuKeys } from '@/store/keys'

/** Those that the user belongs to. */
export const organisations = (): readonly NamedID[] => loginUser.value?.Organizations ?? []

/** Fetches what belongs to the chosen organisation. Answers for one that was left meanwhile come too late. */
export async function loadOrganisation(): Promise<void> {
  const organisationID = chosen.organisation
  const keep = async <T>(answer: Promise<T>, store: (value: T) => void) => {
    const value = await answer
    if (chosen.organisation === organisationID) store(value)
  }
  const into =
    <T>(key: Stored<T>) =>
    (value: T) => {
      key.value = value
    }
  await Promise.all([
    keep(UserMenuKeys({ orzID: organisationID, MenuLevel: 1, MenuType: 0 }), menu => {
      userMenuKeys.value = menu
      orzAdminStatus.value = menu.IsCreater
    }),
    keep(GetTransferOrz({ OrganizationsID: organisationID, WorkNav_ID: '' }), into(orzCurrentUser)),
    keep(getOrzSetting({ projectID: organisationID }), into(orzSetting))
  ])
}

export function enterOrganisation(one: NamedID): Promise<void> {
  // Nobody acts in one organisation with what he may do in another.
  for (const key of [userMenuKeys, orzAdminStatus, orzCurrentUser, orzSetting]) key.remove()
  choose(one)
  return loadOrganisation()
}

/** At the start: the organisation chosen last, else the user's own. */
export async function startOrganisation(): Promise<void> {
  const all = organisations()
  const first = all.find(({ ID }) => ID === loginUser.value?.OrzID) ?? all[0]
  if (chosen.organisationName) await loadOrganisation()
  else if (first) await enterOrganisation(first)
}
