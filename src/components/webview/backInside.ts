import { onBackPress } from '@/runtime/page'
import { pages } from '@/runtime/pages'

/** Two presses in so short a time leave the page at once: some pages always send their visitors forward again. */
const twice = 500

/**
 * The back key goes back in the page inside first. Only the browser knows whether that is possible, for it keeps one history
 * of the app and of the page inside: when it comes out at the app's page below, the page stack asks again.
 */
export function useBackInside(): { opened(): void } {
  let place: unknown
  let last = 0
  onBackPress(() => {
    const isOut = history.state?.place !== place
    if (isOut || pages.length === 1 || Date.now() - last < twice) return false
    last = Date.now()
    history.back()
    return true
  })
  return {
    /** The page inside stands, and with it the app's own entry in the history. */
    opened() {
      place ??= history.state?.place
    }
  }
}
