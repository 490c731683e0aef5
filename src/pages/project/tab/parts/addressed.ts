/** Selects the project that is named in the page's URL, which may come from another tab or a colleague. */
import { zjprojectNew } from '@/api/menu'
import { readAddress } from '@/runtime/address'
import { currentPage } from '@/runtime/pages'
import { currentRoute } from '@/runtime/stack'
import { isNewTab } from '@/runtime/storage'
import { chooseProject, currentScope, projectOfPage } from '@/store/currentScope'
import { mode } from '@/store/keys'
import { guid, noGuid, where } from '@/utils/where'

/** Selects the project with this ID, and fetches it, because it may have been renamed since. */
export async function enterProject(ID: string): Promise<void> {
  if (ID !== currentScope.project?.ID) chooseProject({ ID, Name: '' })
  const { List } = await zjprojectNew({ orzID: noGuid, where: where`ID=${guid(ID)}`, take: 1, skip: 0 }, { quiet: true })
  if (List[0] && currentScope.project?.ID === ID) chooseProject(List[0])
}

/** Fetches the selected project each time the user comes back to the current page, until that succeeds. */
function fetchOnReturn(ID: string): void {
  const hooks = currentPage()?.on.show
  const fetchAgain = async () => {
    if (currentScope.project?.ID === ID) await enterProject(ID)
    hooks?.delete(fetchAgain)
  }
  hooks?.add(fetchAgain)
}

/** A new tab starts in the latest mode and project of any tab. At a page of a project, it needs those of the page instead. */
async function enterAddressedProject(): Promise<void> {
  const page = readAddress(currentRoute())
  if (isNewTab && /^\/pages\/(WorkSpace|project)\//.test(page.path)) {
    mode.value = 'QZ'
    const ID = projectOfPage(page)
    if (ID && ID !== currentScope.project?.ID) chooseProject({ ID, Name: '' })
  }
  // The name is also missing if the tab was reloaded after the request had failed.
  const { ID, Name } = currentScope.project ?? {}
  if (ID && !Name) await enterProject(ID).catch(() => fetchOnReturn(ID))
}

/** Resolves when this tab has its mode and project. */
export const tabReady: Promise<void> = enterAddressedProject()
