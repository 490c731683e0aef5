import { onBackPress } from '@/runtime/page'
import { pages } from '@/runtime/pages'
import { passBackKey } from '@/runtime/webview'

/** Two presses in so short a time leave a foreign page at once: some always redirect forward again. */
const twice = 500

/**
 * Lets the back key work in the page inside first. The app's own pages handle the key themselves. In all others it goes back in
 * their history: only the browser knows whether that is possible, because it keeps one history of the app and of the page inside.
 * When it arrives at the app's previous page, the page stack asks again.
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
    /** The page inside has loaded, and the app's own entry is in the history. */
    opened(): void {
      place ??= history.state?.place
    },
    /** The page inside has started, and handles the back key from now on. */
    handles(): void {
      isHandled = true
    }
  }
}
