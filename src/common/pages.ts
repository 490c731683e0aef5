/** The open pages, as other pages reach them. */
import { showMessage } from '@/runtime/dialogs'
import { currentPage, type Page, pages } from '@/runtime/pages'
import { back, relaunch } from '@/runtime/stack'
import { mode } from '@/store/keys'
import { type TabBar, versionConfig } from '@/store/tabs'

export const loginPage = '/pages/login/login'

/** 0 is the current page, -1 the one below it. */
export const getPage = (offset = 0): Page | undefined => pages[pages.length - 1 + offset]
export const getPath = (offset = 0): string | null => getPage(offset)?.path ?? null

export const goBack = (count = 1): void => back(count || 1)

/** The way back from the present page, for when a task is done. It leads nowhere once the user has gone back himself. */
export function createGoBack(): (count?: number) => void {
  const page = currentPage()
  return count => {
    if (currentPage() === page) back(count)
  }
}

/** Turns the mode's frame, or with "secondTab" that of the chosen project, to one of its tabs. From any other page it opens anew. */
export function switchTab(name: string, bar: TabBar = 'mainTab'): void {
  const { tabPath, secondTabPath } = versionConfig(mode.value)
  const path = bar === 'mainTab' ? tabPath : secondTabPath
  const page = currentPage()
  const turnTo = page?.path === path && page.offers.get('switchTab')
  if (turnTo) turnTo(name as never)
  else relaunch(path, { tab: name })
}

/** A message at the bottom of the screen, cut to what can be read in passing. */
export const toast = (text: string, icon: 'none' | 'success' | 'error' = 'none', duration = 2000): void =>
  showMessage({ text: text.length > 30 ? `${text.slice(0, 30)}...` : text, icon, duration, position: 'bottom' })
