import { useOverlay } from '@/runtime/page'

/** Whether a picker is open, with functions to open and close it. The back key also closes it. */
export function useShown() {
  const shown = useOverlay()
  return {
    shown,
    open: (): void => {
      shown.value = true
    },
    close: (): void => {
      shown.value = false
    }
  }
}
