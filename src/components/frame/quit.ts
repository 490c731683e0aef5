import { quitApp } from '@/runtime/device'
import { showConfirm } from '@/runtime/dialogs'
import { onBackPress } from '@/runtime/page'
import { leaveSite } from '@/runtime/stack'

/** The back key never leaves a mode's frame: it asks whether to quit the app. */
export function useQuitQuestion(title: string): void {
  onBackPress(() => {
    void showConfirm({ caption: '提示', title, confirmText: '退出' }).then(agreed => agreed && !quitApp() && leaveSite())
    return true
  })
}
