import { quitApp } from '@/runtime/device'
import { showConfirm } from '@/runtime/dialogs'
import { onBackPress } from '@/runtime/page'
import { leaveSite } from '@/runtime/stack'

/** The back key never leaves a mode's frame: it asks whether to quit the app. */
export function useQuitQuestion(text: string): void {
  onBackPress(() => {
    void showConfirm({ title: '提示', text }).then(agreed => agreed && !quitApp() && leaveSite())
    return true
  })
}
