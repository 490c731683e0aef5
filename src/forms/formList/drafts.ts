/**
 * Drafts of forms. Phones end an app in the background, often while its camera is open: when the form is opened again, it
 * shows what was typed. Saving the form, or leaving it, deletes the draft.
 */
import { type InjectionKey, inject, nextTick, onBeforeUnmount, type Ref, watch } from 'vue'
import { parseRecord } from '@/entities/json'
import { merge } from '@/entities/merge'
import { pageAddress } from '@/runtime/address'
import { showMessage } from '@/runtime/dialogs'
import { pageKey } from '@/runtime/page'
import { persistedRef } from '@/runtime/storage'
import type { useUnsaved } from '@/runtime/unsaved'
import type { FormValues } from './fields'

interface Draft {
  /** The values before the user changed them. Other users may have saved the record since. */
  before: FormValues
  typed: FormValues
}
const drafts = persistedRef<Record<string, Draft>>('formDrafts', {}, 'visit')

function setDraft(name: string, draft?: Draft): void {
  const { [name]: earlier, ...others } = drafts.value
  if (draft || earlier) drafts.value = { ...others, ...(draft && { [name]: draft }) }
}

/** Provided by dialogs, whose page may open several. The name includes what the dialog is about. */
export const formNameKey: InjectionKey<() => string> = Symbol('formName')

const readValues = (text?: string): FormValues => parseRecord(text) ?? {}
/** The snapshot of a form lacks the fields that the user has emptied. */
const emptied = (before: FormValues): FormValues =>
  Object.fromEntries(Object.entries(before).map(([code, value]) => [code, Array.isArray(value) ? [] : '']))

/** Keeps the draft of a form. `firstCode` returns its first field, which tells it from other forms of the page. */
export function useDraft(values: Ref<FormValues>, changes: ReturnType<typeof useUnsaved>, firstCode: () => string | undefined): void {
  const page = inject(pageKey, undefined)
  if (!page) return
  const within = inject(formNameKey, undefined)?.()
  let name: string | undefined

  async function restore(code?: string): Promise<void> {
    if (!code) return
    name = [pageAddress(page?.path ?? '', page?.query), within, code].filter(Boolean).join(' ')
    const draft = drafts.value[name]
    if (!draft) return
    changes.touch()
    const restored = merge({}, draft.before, draft.typed, values.value)
    Object.assign(values.value, restored)
    // Pages fill in fields that depend on others. What the user typed there wins.
    await nextTick()
    Object.assign(values.value, restored)
    showMessage({ text: '已恢复未保存的内容' })
  }
  watch([values, firstCode], ([, code]) => restore(code), { immediate: true })

  function keep(): void {
    if (!name) return
    const before = readValues(changes.before())
    setDraft(name, changes.changed() ? { before, typed: { ...emptied(before), ...readValues(changes.read()) } } : undefined)
  }
  page.on.hide.add(keep)
  onBeforeUnmount(() => {
    page.on.hide.delete(keep)
    if (name) setDraft(name)
  })
}
