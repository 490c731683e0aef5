/** Navigation between pages, and their messages. */
import { showMessage } from '@/runtime/dialogs'
import { currentPage, type Page, pages } from '@/runtime/pages'
import { back, relaunch } from '@/runtime/stack'
import { mode } from '@/store/keys'
import { type TabBar, versionConfig } from '@/store/tabs'

export const loginPage = '/pages/login/login'

/** Returns an open page: 0 is the current page, -1 the previous one. */
export const getPage = (offset = 0): Page | undefined => pages[pages.length - 1 + offset]
export const getPath = (offset = 0): string | null => getPage(offset)?.path ?? null

export const goBack = (count = 1): void => back(count || 1)

/**
 * Returns a function that navigates back from the current page, for use after an async task. It does nothing if the user has already left
 * the page.
 */
export function createGoBack(): (count?: number) => void {
  const page = currentPage()
  return count => {
    if (currentPage() === page) back(count)
  }
}

/**
 * Selects a tab of the mode's main page, or with "secondTab" of the current project's page. If another page is open, this replaces the
 * whole page stack.
 */
export function switchTab(name: string, bar: TabBar = 'mainTab'): void {
  const { tabPath, secondTabPath } = versionConfig(mode.value)
  const path = bar === 'mainTab' ? tabPath : secondTabPath
  const page = currentPage()
  const selectTab = page?.path === path && page.offers.get('switchTab')
  if (selectTab) selectTab(name as never)
  else relaunch(path, { tab: name })
}

/** Shows a toast at the bottom of the screen. Long texts are cut. */
export const toast = (text: string, icon: 'none' | 'success' | 'error' = 'none', duration = 2000): void =>
  showMessage({ text: text.length > 30 ? `${text.slice(0, 30)}...` : text, icon, duration, position: 'bottom' })
