/** Short messages and loading masks, with the client's function names. */
import { hideLoading, type Message, showConfirm, showLoading, showMessage } from '@/runtime/dialogs'
import { host } from './host'

export { showError as M_error, showSuccess as M_right } from '@/runtime/dialogs'
/** Shows a message that stays until the user closes it. */
export const M_bt_tishi = (text: string): Promise<boolean> => showConfirm({ title: text, cancel: false })

const tell =
  (kind: 'error' | 'success' | 'warning', icon: Message['icon']) =>
  (text: string): void => {
    try {
      if (host.Mes) {
        host.Mes(kind, '提示消息：', text)
        return
      }
    } catch (error) {
      // What the message reports has happened, so the caller must not fail.
      console.error(error)
    }
    showMessage({ text, icon })
  }
/** Short messages of the client, or of the library if the client has none. */
export const ZM = {
  /** Reports a failure. */
  danger: tell('error', 'error'),
  /** Reports a success. */
  success: tell('success', 'success'),
  /** Warns the user. */
  warning: tell('warning', 'alert')
}

/** The active masks. Only the last one is visible. */
const masks = new Map<object, string>()
function mask(usual: string) {
  const draw = (): void => {
    const text = [...masks.values()].at(-1)
    if (text === undefined) hideLoading()
    else showLoading(text)
  }
  const self = {
    /** Shows the mask, with a text. */
    show(text = usual): void {
      masks.delete(self)
      masks.set(self, text)
      draw()
    },
    /** Changes the text of the mask, if it is shown. */
    text(text: string): void {
      if (masks.has(self)) self.show(text)
    },
    /** Removes the mask. */
    hide(): void {
      if (masks.delete(self)) draw()
    }
  }
  return self
}
/** A mask that blocks the page while something is running. */
export const Loading = mask('请稍候')
/** A second mask, which is shown and removed independently. */
export const Loading2 = mask('')
const long = mask('正在加载')
/** A third mask, for loading. */
export const XX = {
  /** Shows the mask, with a text. */
  Loading: long.show,
  /** Removes the mask. */
  Close: long.hide
}

/** The page's original title while a message is shown instead. */
let title: string | undefined
let blinking: ReturnType<typeof setInterval> | undefined
function seen(): void {
  clearInterval(blinking)
  document.title = title ?? document.title
  title = undefined
}
/** Blinks in the page title until the user returns to the page, or for some time. A new message replaces the previous one. */
function blink(text: string): void {
  title ??= document.title
  clearInterval(blinking)
  let turns = 0
  blinking = setInterval(() => {
    document.title = `【新消息】${turns % 2 ? '\u3000\u3000\u3000' : text}`
    if (++turns > 20) clearInterval(blinking)
  }, 500)
  addEventListener('focus', seen, { once: true })
}
/** Shows a notification of the operating system, or a blinking page title if those aren't allowed. */
export async function _Notification(title: string, options?: NotificationOptions): Promise<void> {
  const may = 'Notification' in window && (await Notification.requestPermission()) === 'granted'
  if (may) new Notification(title, options)
  else blink(title)
}
