/**
 * Drafts of forms. Phones end an app in the background, often while its camera is open, or reload its web view when they run out of memory:
 * when the form is opened again, it shows what was typed. Saving the form, or leaving it, deletes the draft.
 */
import { computed, type InjectionKey, inject, nextTick, onBeforeUnmount, type Ref, watch } from 'vue'
import type { Fields } from '@/entities/codec'
import { parseRecord } from '@/entities/json'
import { isSame, merge } from '@/entities/merge'
import { pageAddress } from '@/runtime/address'
import { showMessage } from '@/runtime/dialogs'
import { isNative } from '@/runtime/native'
import { isOutside } from '@/runtime/outside'
import { pageKey, usePage } from '@/runtime/page'
import { currentPage } from '@/runtime/pages'
import { isNewTab, persistedRef } from '@/runtime/storage'
import type { useUnsaved } from '@/runtime/unsaved'
import { createSubmission, type Submission, type Write } from '@/utils/request'
import type { FormValues } from './fields'

interface Draft {
  /** The values before the user changed them. Other users may have saved the record since. */
  before: FormValues
  typed: FormValues
}

/** The name of the dialog and its subject, since a page can open several, and of the form field. */
export const formNameKey: InjectionKey<() => string> = Symbol('formName')

const kept = persistedRef<Record<string, unknown>>('formDrafts', {}, 'visit')
/** The drafts of the browser tab that was closed last: the next new tab takes them over. Two open tabs never share a draft. */
const ofClosedTab = persistedRef<Record<string, unknown>>('closedFormDrafts', {})
if (isNewTab) kept.value = { ...ofClosedTab.value }
ofClosedTab.remove()

let isClosing = false
function setClosing(closing: boolean): void {
  isClosing = closing
  if (closing) ofClosedTab.value = kept.value
  else ofClosedTab.remove()
}
// The viewer of models is a frame of the app, which closes before its tab does.
if (!isNative && self === top) {
  addEventListener('pagehide', () => setClosing(true))
  addEventListener('pageshow', () => setClosing(false))
}

/** Each returns the name and the current value of a draft. */
const openDrafts = new Set<() => [name: string | undefined, value: unknown]>()
/** The text of the drafts that were stored for a sudden end, if there are any. Only the next start of the app may restore them. */
let storedAhead: string | undefined

/** Stores the drafts of all open pages for the case that the phone runs out of memory while the app is in use. */
function storeAhead(): void {
  const stored = kept.value
  const current = { ...stored }
  for (const read of openDrafts) {
    const [name, value] = read()
    if (name) current[name] = value
  }
  const text = JSON.stringify(current)
  if (text === (storedAhead ?? JSON.stringify(stored))) return
  storedAhead = text
  kept.value = current
  kept.override(stored)
}
if (isNative) setInterval(storeAhead, 5000)

/**
 * Stores the result of `read` whenever the page is hidden, until the component is unmounted. `find` returns what was stored before the app
 * was ended, and `drop` deletes it.
 */
function useDraftStore<T>(read: () => T | undefined) {
  const page = inject(pageKey, undefined)
  const within = inject(formNameKey, undefined)?.()
  let name: string | undefined

  function keep(value?: T): void {
    if (!name) return
    const { [name]: earlier, ...others } = kept.value
    if (value || earlier || storedAhead) kept.value = { ...others, ...(value && { [name]: value }) }
    storedAhead = undefined
    // Browsers hide a page only after they have reported that it closes.
    if (isClosing) ofClosedTab.value = kept.value
  }
  const onHidden = () => keep(read())
  const readDraft = (): [string | undefined, unknown] => [name, read()]
  page?.on.hide.add(onHidden)
  openDrafts.add(readDraft)
  onBeforeUnmount(() => {
    page?.on.hide.delete(onHidden)
    openDrafts.delete(readDraft)
    keep()
  })
  /** Returns the stored draft after the app was ended. `part` distinguishes it from other parts of the page. */
  function find(part: string): T | undefined {
    if (page) name = [pageAddress(page.path, page.query), within, part].filter(Boolean).join(' ')
    return name ? (kept.value[name] as T | undefined) : undefined
  }
  return { find, drop: () => keep() }
}

/** The same for what is only deleted with its component. Returns `find`. */
export const useKept = <T>(read: () => T | undefined) => useDraftStore(read).find

const showRestored = () => showMessage({ text: '已恢复未保存的内容' })

/**
 * Keeps what the user enters outside a form. `read` returns it, or nothing if there is nothing to lose. Returns the stored input after
 * the app was ended. `name` distinguishes it from other inputs of the page.
 */
export function useKeptInput<T>(name: string, read: () => T | undefined): T | undefined {
  const input = useKept(read)(name)
  if (input) showRestored()
  return input
}

/** Tells the user if uploads outside a form, or the choice of their files, have ended with the app. */
export function reportLostUploads(isUploading: () => boolean, isChoosing = isOutside): void {
  const page = usePage()
  const areLost = useKept(() => isUploading() || (page === currentPage() && isChoosing()) || undefined)('uploads')
  if (areLost) showMessage({ text: '未上传完的文件请重新添加', duration: 3000 })
}

const readValues = (text?: string): FormValues => parseRecord(text) ?? {}

/**
 * Stores the draft of a form. `firstCode` returns the code of its first field, which distinguishes it from other forms of the page. `codecs`
 * returns those of the record's fields, by which the draft is merged with what other users have saved. Returns the function that deletes the
 * draft once the form is saved: the form may stay open, and show the stored record again.
 */
export function useDraft(
  values: Ref<FormValues>,
  changes: ReturnType<typeof useUnsaved>,
  firstCode: () => string | undefined,
  codecs: () => Fields
): () => void {
  const { find: findDraft, drop } = useDraftStore<Draft>(() => {
    if (!changes.changed()) return
    const before = readValues(changes.before())
    // The form's snapshots don't contain empty values, nor 0. Here they count if the user has replaced others by them.
    const current = Object.keys(before).map(code => [code, values.value[code] ?? ''])
    return { before, typed: { ...Object.fromEntries(current), ...readValues(changes.read()) } }
  })
  async function restore(code?: string): Promise<void> {
    const draft = code && findDraft(code)
    if (!draft) return
    changes.touch()
    const current = values.value
    // What the draft doesn't contain was empty, and the user has left it so.
    const typed = { ...current, ...draft.typed }
    const before = { ...current, ...Object.fromEntries(Object.keys(draft.typed).map(code => [code, draft.before[code]])) }
    // A new record also keeps the suggested values that the user left as they were, such as the time of a meeting.
    const restored = current.ID === '' ? draft.typed : merge(codecs(), before, typed, current)
    Object.assign(values.value, restored)
    // Pages fill in fields that depend on others. What the user has seen there wins.
    await nextTick()
    for (const [code, value] of Object.entries(restored)) {
      if (!isSame(values.value[code], value)) values.value[code] = isSame(before[code], typed[code]) ? typed[code] : value
    }
    showRestored()
  }
  // With a plain getter, `watch` would also run for a new list of the same fields, and restore the form's own draft.
  watch([values, computed(firstCode)], ([, code]) => restore(code), { immediate: true })
  return drop
}

/**
 * Returns a submission whose idempotency keys are stored with the draft: the server may have saved the form before the app was ended.
 * `name` distinguishes it from others of the page.
 */
export function useSubmission(name = ''): Submission {
  const submission = createSubmission()
  const findWrites = useKept<readonly Write[]>(() => {
    const writes = submission.writes()
    return writes.length ? writes : undefined
  })
  const writes = findWrites(`${name} writes`)
  if (writes) submission.resume(writes)
  return submission
}
