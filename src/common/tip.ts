/** Short messages, questions and the loading mask, each with the delay that lets the page settle first. */
import { hideLoading, type Message, showConfirm, showLoading, showMessage } from '@/runtime/dialogs'

const settled = 300
const answered = 500

const show = (text: string, icon: Message['icon'], duration = 1500) => showMessage({ text, icon, duration })

/** True while the mask stands that `loading` opened. Pages that load several things at once show one mask, and the first `loaded` hides it. */
let isLoading = false

export const $tip = {
  toast(title: string, callback?: () => void, icon: Message['icon'] = 'none', duration = 1500): void {
    setTimeout(show, settled, title, icon, duration)
    if (callback) setTimeout(callback, answered)
  },

  /** Resolves when the message has been read. */
  success(title: string, duration = 1000): Promise<void> {
    setTimeout(show, settled, title, 'success', duration)
    return new Promise(done => setTimeout(done, duration))
  },

  error(title: string, callback?: () => void): void {
    show(title, 'error')
    if (callback) setTimeout(callback, answered)
  },

  alert: (title: string): void => show(title, 'alert'),

  /** Resolves when the user agrees and rejects when not: what follows an agreement stands in `then`. */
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

  /** Shows the mask while something is under way, so that nobody does it twice. */
  async withLoading<T>(work: T | Promise<T>): Promise<T> {
    $tip.loading()
    try {
      return await work
    } finally {
      $tip.loaded()
    }
  }
}
