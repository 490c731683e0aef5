/** Toasts, confirm dialogs and the loading mask. Most toasts appear after a delay, when the page transition is over. */
import { hideLoading, type Message, showConfirm, showLoading, showMessage } from '@/runtime/dialogs'

/** In milliseconds. */
const toastDelay = 300
const callbackDelay = 500

const show = (text: string, icon: Message['icon'], duration = 1500) => showMessage({ text, icon, duration })

/** True while the loading mask of `loading` is visible. If a page loads several things at once, the first `loaded` hides the mask. */
let isLoading = false

export const $tip = {
  toast(title: string, callback?: () => void, icon: Message['icon'] = 'none', duration = 1500): void {
    setTimeout(show, toastDelay, title, icon, duration)
    if (callback) setTimeout(callback, callbackDelay)
  },

  /** Resolves after `duration`, when the user has had time to read the message. */
  success(title: string, duration = 1000): Promise<void> {
    setTimeout(show, toastDelay, title, 'success', duration)
    return new Promise(done => setTimeout(done, duration))
  },

  error(title: string, callback?: () => void): void {
    show(title, 'error')
    if (callback) setTimeout(callback, callbackDelay)
  },

  alert: (title: string): void => show(title, 'alert'),

  /** Resolves if the user confirms, otherwise rejects. */
  async confirm(text: string, cancel = true, title = '提示', confirmText = '确定'): Promise<void> {
    if (!(await showConfirm({ caption: title, title: text, cancel, confirmText }))) throw new Error('cancelled')
  },

  loading(title = '加载中'): void {
    if (isLoading) return
    isLoading = true
    showLoading(title)
  },

  loaded(): void {
    if (!isLoading) return
    isLoading = false
    hideLoading()
  },

  /** Shows the loading mask until the promise settles. It also prevents further taps. */
  async withLoading<T>(work: T | Promise<T>): Promise<T> {
    $tip.loading()
    try {
      return await work
    } finally {
      $tip.loaded()
    }
  }
}
