/** The current organisation, with the user's menu and role there, and its settings. All pages of OA mode need them. */
import { GetTransferOrz, getOrzSetting } from '@/api/commons'
import { UserMenuKeys } from '@/api/menu'
import type { OfficeEntry } from '@/entities/menu'
import type { NamedID } from '@/entities/user'
import { chooseOrganisation, currentScope } from '@/store/currentScope'
import { loginUser, orzAdminStatus, orzCurrentUser, orzSetting, userMenuKeys } from '@/store/keys'

/** The organisations that the user belongs to. */
export const organisations = (): readonly NamedID[] => loginUser.value?.Organizations ?? []

/** Each fetches a part of what the pages need, and returns the function that stores it. */
const parts = {
  async menu(orzID: string) {
    const menu = await UserMenuKeys({ orzID, MenuLevel: 1, MenuType: 0 })
    return () => {
      userMenuKeys.value = menu
      orzAdminStatus.value = menu.IsCreater
    }
  },
  async user(OrganizationsID: string) {
    const user = await GetTransferOrz({ OrganizationsID, WorkNav_ID: '' })
    return () => {
      orzCurrentUser.value = user
    }
  },
  async settings(projectID: string) {
    const settings = await getOrzSetting({ projectID })
    return () => {
      orzSetting.value = settings
    }
  }
}
type Part = keyof typeof parts
/** The parts that are being loaded, or have been. */
const loads = new Map<Part, Promise<void>>()

function startLoad(part: Part): Promise<void> {
  const { organisation } = currentScope
  const load = parts[part](organisation).then(store => {
    if (currentScope.organisation === organisation) store()
  })
  loads.set(part, load)
  load.catch(() => loads.get(part) === load && loads.delete(part))
  return load
}

/** Resolves once a part is loaded. Repeats a request that has failed, and ignores the response for a previous organisation. */
export async function loadPart(part: Part): Promise<void> {
  if (currentScope.organisationName) await (loads.get(part) ?? startLoad(part))
}

/** Resolves once all parts are loaded. */
export async function loadMissing(): Promise<void> {
  await Promise.all([loadPart('menu'), loadPart('user'), loadPart('settings')])
}

/**
 * Returns the office's menu entry whose URL contains the name. "CustomerOrders" and "Customer_old" don't match "Customer". After a login
 * or a change of the organisation, it waits until the menu is loaded: without their entry, lists could miss records.
 */
export async function officeEntry(name: string): Promise<OfficeEntry | undefined> {
  if (!userMenuKeys.value) await loadPart('menu').catch(() => {})
  return userMenuKeys.value?.WorkNavList.findLast(({ Url }) => Url?.includes(name) && !new RegExp(`${name}[_O]`).test(Url))
}

/** Loads the menu, role and settings of the current organisation. */
function loadOrganisation(): Promise<void> {
  loads.clear()
  return loadMissing()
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
  if (last) {
    // It may have been renamed.
    chooseOrganisation(last)
    await loadOrganisation()
  } else if (own) await enterOrganisation(own)
  else chooseOrganisation(undefined)
}
