/** Whether the user has changed what the forms of a page hold. What the page itself fills in is no change of his. */
import { inject, onBeforeUnmount, type Ref, watch } from 'vue'
import { guardReload } from '@/runtime/code'
import { showConfirm } from '@/runtime/dialogs'
import { onBackPress, pageKey, usePage } from '@/runtime/page'
import { type Page, pages } from '@/runtime/pages'
import { back } from '@/runtime/stack'
import { isEmpty } from './check'
import type { FormValues } from './fields'

interface Watched {
  changed(): boolean
  /** Tells the form that its values have been saved. */
  saved(): void
}
const forms = new WeakMap<Page, Set<Watched>>()
const formsOf = (page: Page) => [...(forms.get(page) ?? [])]

guardReload(() => pages.some(page => formsOf(page).some(form => form.changed())))

/** An empty list and an untouched field say the same. */
const snapshot = (values: FormValues) => JSON.stringify(Object.entries(values).filter(([, value]) => !isEmpty(value)))

/** `touch` is called before the user can change anything: that is what his changes are measured by. What is under way counts, too. */
export function useChanges(values: Ref<FormValues>, busy: () => boolean) {
  let before: string | undefined
  const touch = () => {
    before ??= snapshot(values.value)
  }
  const forget = () => {
    before = undefined
  }
  // Another record came into the form.
  watch(values, forget)

  const form = { changed: () => busy() || (before !== undefined && before !== snapshot(values.value)), saved: forget }
  const page = inject(pageKey, undefined)
  if (page) {
    const others = forms.get(page) ?? new Set()
    forms.set(page, others.add(form))
    onBeforeUnmount(() => others.delete(form))
  }
  return { touch, changed: form.changed }
}

/** Asks whether changes that aren't saved may be lost. */
export const confirmLeaving = (): Promise<boolean> =>
  showConfirm({ title: '未保存是否确认退出?', cancelText: '继续填写', confirmText: '退出', danger: true })

async function leave(): Promise<void> {
  if (await confirmLeaving()) back()
}
/** Asks before the page is left while something would be lost. */
export const askBeforeLeaving = (isBusy: () => boolean): void =>
  onBackPress(() => {
    const busy = isBusy()
    if (busy) void leave()
    return busy
  })

/** The same for changes of its forms that aren't saved. */
export function useLeaveQuestion(): { saved(): void } {
  const page = usePage()
  askBeforeLeaving(() => formsOf(page).some(form => form.changed()))
  return {
    saved: () => {
      for (const form of formsOf(page)) form.saved()
    }
  }
}
