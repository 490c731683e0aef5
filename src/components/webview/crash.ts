/** A large model can use up the phone's memory. Then the app starts again: on iPhones at the same page, which would end it once more. */
import { onBeforeUnmount, ref } from 'vue'
import { pageAddress } from '@/runtime/address'
import { onHide, onShow, usePage } from '@/runtime/page'
import { persistedRef } from '@/runtime/storage'

/** The route of the web page that the user is looking at. If it is still stored at the start, the app has ended unexpectedly. */
const visibleRoute = persistedRef('visibleWebPage', '', 'visit')
let crashedRoute = visibleRoute.value

/** Checks whether the app has ended while the current page was last open. Then its web page only opens again if the user calls `retry`. */
export function useCrashCheck() {
  const { path, query } = usePage()
  const route = pageAddress(path, query)
  const hasCrashed = ref(route === crashedRoute)
  crashedRoute = ''
  const enter = () => {
    if (!hasCrashed.value) visibleRoute.value = route
  }
  const leave = () => visibleRoute.remove()
  onShow(enter)
  onHide(leave)
  // The user has reloaded the page or closed the browser's tab.
  addEventListener('pagehide', leave)
  onBeforeUnmount(() => {
    leave()
    removeEventListener('pagehide', leave)
  })
  function retry() {
    hasCrashed.value = false
    enter()
  }
  return { hasCrashed, retry }
}
