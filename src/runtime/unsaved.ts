/** Unsaved changes: whatever the user types into reports them here, and no page or overlay with some is left without a question. */
import { inject, onBeforeUnmount } from 'vue'
import { guardReload } from './code'
import { showConfirm, showMessage } from './dialogs'
import { pageKey } from './page'
import { closeTopOverlay, type Page, pages } from './pages'

/** Whether a page that is open has unsaved changes. */
export const hasUnsavedChanges = (): boolean => pages.some(isChanged)
const isChanged = (page: Page): boolean => [...page.unsaved].some(({ changed }) => changed())
guardReload(hasUnsavedChanges)

/** For a page that has saved all its forms. */
export const markSaved = (page: Page): void => {
  for (const { saved } of page.unsaved) saved()
}

/** Asks whether unsaved changes may be lost. */
const confirmLeaving = (): Promise<boolean> =>
  showConfirm({ title: '未保存是否确认退出?', cancelText: '继续填写', confirmText: '退出', danger: true })

/**
 * For the back key while input is being sent: it stays open. Leaving it wouldn't stop the request, but would lose the input if the request
 * fails.
 */
export const showSending = (): void => showMessage({ text: '正在提交，请稍候', position: 'bottom' })

/** For overlays with a form: resolves to `true` if it has no changes, or if the user gives them up. */
export const mayLeave = async (form?: { changed(): boolean } | null): Promise<boolean> => !form?.changed() || confirmLeaving()

/**
 * Handles the back key in a page: closes its top overlay, asks its hooks, or asks the user about unsaved changes.
 * Returns false if the page can be left at once. Otherwise `leave` runs if the user gives the changes up.
 */
export function interceptBackKey(page: Page | undefined, leave: () => void): boolean {
  if (!page) return false
  if (closeTopOverlay(page)) return true
  if ([...page.on.back].some(hook => hook())) return true
  if (!isChanged(page)) return false
  if (page.submissions.size) showSending()
  else void confirmLeaving().then(isAgreed => isAgreed && leave())
  return true
}

/**
 * Reports the unsaved changes of a component to its page. `read` returns the entered values as text, and `isBusy` whether
 * something is still pending, such as an upload. `onSaved` runs when the values are saved. `isSame` compares texts that differ: they may
 * contain the same values in different formats.
 */
export function useUnsaved(
  read: () => string,
  isBusy = () => false,
  onSaved = () => {},
  isSame: (before: string, now: string) => boolean = () => false
) {
  let before: string | undefined
  function isEdited(): boolean {
    const now = read()
    return before !== undefined && before !== now && !isSame(before, now)
  }
  const changes = {
    /** Takes the snapshot that later values are compared with. Call it before the user can change anything. */
    touch: () => {
      before ??= read()
    },
    /** Drops the snapshot, because the page has filled in other values. */
    forget: () => {
      before = undefined
    },
    read,
    before: () => before,
    changed: () => isBusy() || isEdited(),
    /** Accepts the values as saved. */
    saved: () => {
      if (before !== undefined) before = read()
      onSaved()
    }
  }
  const page = inject(pageKey, undefined)
  page?.unsaved.add(changes)
  onBeforeUnmount(() => page?.unsaved.delete(changes))
  return changes
}
