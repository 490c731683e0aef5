import { onBackPress } from '@/runtime/page'
import { pages } from '@/runtime/pages'
import { passBackKey } from '@/runtime/webview'

/**
 * Pressing the back key twice within this time, in milliseconds, leaves the web page. Some pages would otherwise always redirect forward
 * again.
 */
const twice = 500

/**
 * Lets the back key navigate within the web page first. The app's own pages handle the key themselves. For other pages, this goes back in
 * the browser's history, which contains the entries of the app and of the web page. When it reaches the app's previous page, the page stack
 * handles the key.
 */
export function useBackInside(page: () => Window | null | undefined) {
  let place: unknown
  let last = 0
  let isHandled = false
  onBackPress(() => {
    if (isHandled) {
      passBackKey(page())
      return true
    }
    const isOut = history.state?.place !== place
    if (isOut || pages.length === 1 || Date.now() - last < twice) return false
    last = Date.now()
    history.back()
    return true
  })
  return {
    /** Call this when the web page has loaded. The app's own history entry exists then. */
    opened(): void {
      place ??= history.state?.place
    },
    /** Call this when the web page has reported that it handles the back key itself. */
    handles(): void {
      isHandled = true
    }
  }
}
