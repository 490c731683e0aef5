/** Short messages, the loading mask, questions and action sheets: what stands outside every page. Dialogs.vue draws it. */
import { shallowReactive } from 'vue'
import { currentPage } from './pages'

export interface Message {
  text: string
  icon?: 'none' | 'success' | 'error' | 'alert'
  duration?: number
  position?: 'middle' | 'bottom'
}
export interface Question {
  title?: string
  text: string
  cancel?: boolean
  cancelText?: string
  confirmText?: string
}
export interface Choice {
  name: string
  /** Marks what cannot be undone. */
  danger?: boolean
  disabled?: boolean
}
interface Sheet {
  title?: string
  list: Choice[]
}

interface Open<T, A> {
  what: T
  answer(value: A): void
}
interface Shown {
  message?: Message
  loading?: string
  question?: Open<Question, boolean>
  choices?: Open<Sheet, number | undefined>
}
export const dialogState = shallowReactive<Shown>({})

let timer: ReturnType<typeof setTimeout> | undefined
export function showMessage(message: Message): void {
  clearTimeout(timer)
  dialogState.message = message
  timer = setTimeout(() => {
    dialogState.message = undefined
  }, message.duration ?? 1500)
}

export const showSuccess = (text: string): void => showMessage({ text, icon: 'success' })
export const showError = (text: string): void => showMessage({ text, icon: 'error' })

export const showLoading = (text: string): void => {
  dialogState.loading = text
}
export const hideLoading = (): void => {
  dialogState.loading = undefined
}

/** Shows one thing after the other, never two at once; the back key, or leaving the page, answers with `none`. */
function opener<T, A>(slot: 'question' | 'choices', none: A) {
  let last: Promise<unknown> = Promise.resolve()
  return (what: T): Promise<A> => {
    const open = () =>
      new Promise<A>(resolve => {
        const page = currentPage()
        const answer = (value: A) => {
          dialogState[slot] = undefined
          page?.on.hide.delete(leave)
          page?.layers.splice(0, page.layers.length, ...page.layers.filter(layer => layer !== leave))
          resolve(value)
        }
        const leave = () => answer(none)
        page?.on.hide.add(leave)
        page?.layers.push(leave)
        Object.assign(dialogState, { [slot]: { what, answer } })
      })
    const answered = last.then(open)
    last = answered
    return answered
  }
}

/** True when the user agrees. */
export const showConfirm: (question: Question) => Promise<boolean> = opener('question', false)
const openSheet = opener<Sheet, number | undefined>('choices', undefined)
/** The position of the tapped entry, or nothing. */
export const choose = (list: Choice[], title?: string): Promise<number | undefined> => openSheet({ list, title })
