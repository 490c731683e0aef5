import { canQuit, quitApp } from '@/runtime/device'
import { showConfirm } from '@/runtime/dialogs'
import { onBackPress } from '@/runtime/page'
import { leaveSite } from '@/runtime/stack'

/** Makes the back key ask whether to quit the app, instead of leaving the page. */
export function useQuitQuestion(title: string): void {
  onBackPress(() => {
    if (canQuit) void showConfirm({ caption: '提示', title, confirmText: '退出' }).then(agreed => agreed && !quitApp() && leaveSite())
    return true
  })
}
