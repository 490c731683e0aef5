import { useLayer } from '@/runtime/page'

/** Whether a picker is shown, and the two operations by which its owner decides that. The back key closes it too. */
export function useShown() {
  const shown = useLayer()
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
