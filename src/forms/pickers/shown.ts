import { useOverlay } from '@/runtime/page'

/** Whether a picker is shown, and the two operations by which its owner decides that. The back key closes it too. */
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
