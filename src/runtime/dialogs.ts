/** Toasts, the loading mask, confirm dialogs and action sheets. They belong to no page; Dialogs.vue renders them. */
import { shallowReactive } from 'vue'
import type { glyphs } from '@/glyphs'
import { currentPage } from './pages'

export interface Message {
  text: string
  icon?: 'none' | 'success' | 'error' | 'alert'
  duration?: number
  position?: 'middle' | 'bottom'
}
export interface Confirm {
  /** The whole question. */
  title: string
  /** A quiet line above the title, such as "提示". */
  caption?: string
  /** What the question is about, such as the name of a record. */
  name?: string
  /** What the user should know before deciding. */
  text?: string
  /** Marks an action that can't be undone. */
  danger?: boolean
  /** The action that the user agrees to: "删除", not "确定". */
  confirmText?: string
  cancelText?: string
  /** False if there is nothing to decide. */
  cancel?: boolean
}
export interface Choice {
  name: string
  icon?: keyof typeof glyphs
  /** Marks an action that can't be undone. */
  danger?: boolean
  /** Why the entry can't be used now. It is dimmed, and shows the reason. */
  refusal?: string
}
interface Sheet {
  title?: string
  list: Choice[]
}

interface OpenDialog<T, A> {
  content: T
  answer(value: A): void
}
interface DialogState {
  message?: Message
  loading?: string
  question?: OpenDialog<Confirm, boolean>
  choices?: OpenDialog<Sheet, number | undefined>
}
export const dialogState = shallowReactive<DialogState>({})

let timer: ReturnType<typeof setTimeout> | undefined
let next: Message | undefined
/** Replaces the visible message. */
export function showMessage(message: Message): void {
  clearTimeout(timer)
  dialogState.message = message
  timer = setTimeout(() => {
    dialogState.message = undefined
    if (next) showMessage(next)
    next = undefined
  }, message.duration ?? 1500)
}
/** Shows a message when the visible one has closed. For what happens in the background: the user is still reading the result of an action. */
export function showMessageNext(message: Message): void {
  const { message: visible } = dialogState
  if (!visible) showMessage(message)
  else if (visible.text !== message.text) next = message
}

/** Shows a short message about a success. */
export const showSuccess = (text: string): void => showMessage({ text, icon: 'success' })
/** Shows a short message about a failure. */
export const showError = (text: string): void => showMessage({ text, icon: 'error' })

export const showLoading = (text: string): void => {
  dialogState.loading = text
}
export const hideLoading = (): void => {
  dialogState.loading = undefined
}

/** Queues the dialogs, so that only one is open. Resolves to `none` if the user presses the back key or leaves the page. */
function createOpener<T, A>(slot: 'question' | 'choices', none: A) {
  let last: Promise<unknown> = Promise.resolve()
  return (content: T): Promise<A> => {
    const open = () =>
      new Promise<A>(resolve => {
        const page = currentPage()
        const answer = (value: A) => {
          dialogState[slot] = undefined
          page?.on.hide.delete(leave)
          page?.overlays.delete(leave)
          resolve(value)
        }
        const leave = () => answer(none)
        page?.on.hide.add(leave)
        page?.overlays.add(leave)
        Object.assign(dialogState, { [slot]: { content, answer } })
      })
    const answered = last.then(open)
    last = answered
    return answered
  }
}

/** Resolves to `true` when the user agrees. */
export const showConfirm: (question: Confirm) => Promise<boolean> = createOpener('question', false)
/** Asks before a record is deleted, and names it. `below` is the number of records that are deleted with it. */
export const confirmDeletion = (name?: string, { below, ...own }: Partial<Confirm> & { below?: number } = {}): Promise<boolean> =>
  showConfirm({
    title: '确定删除？',
    name,
    text: below ? `其下${below}项将一并删除，无法恢复` : '删除后将无法恢复',
    confirmText: '删除',
    danger: true,
    ...own
  })
const openSheet = createOpener<Sheet, number | undefined>('choices', undefined)
/** Shows an action sheet. Resolves to the index of the tapped entry, or to `undefined`. A tap on a dimmed entry only shows its reason. */
export async function choose(list: Choice[], title?: string): Promise<number | undefined> {
  const chosen = await openSheet({ list, title })
  const refusal = list[chosen ?? -1]?.refusal
  if (refusal === undefined) return chosen
  showMessage({ text: refusal })
}
