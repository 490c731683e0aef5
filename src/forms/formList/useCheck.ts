import { nextTick, onBeforeUnmount, type Ref, shallowReactive } from 'vue'
import { hideLoading, dialogState as open, showLoading, showMessage } from '@/runtime/dialogs'
import { type Fault, faults } from './check'
import type { FormField, FormValues } from './fields'
import { kindOf, normalise } from './template'

/** The methods of a field's row that the validation uses. */
export interface CheckedRow {
  readonly code: string
  readonly shown: boolean
  settle(): Promise<string | undefined>
  reveal(): void
}

/** Shows a loading mask if the work takes longer than a moment, unless the page already shows one. */
async function withUploadMask<T>(work: Promise<T>): Promise<T> {
  let isShown = false
  const timer = setTimeout(() => {
    isShown = open.loading === undefined
    if (isShown) showLoading('上传中...')
  }, 200)
  try {
    return await work
  } finally {
    clearTimeout(timer)
    if (isShown) hideLoading()
  }
}

/** Messages are shown one at a time. */
async function showMessages(found: Fault[]): Promise<void> {
  for (const { message } of found) {
    showMessage({ text: message })
    await new Promise(done => setTimeout(done, 1000))
  }
}

export function useCheck(
  fields: Ref<readonly FormField[]>,
  values: Ref<FormValues>,
  rows: () => readonly CheckedRow[],
  once: () => boolean
) {
  /** The errors of the last validation by field code. Each is removed when the user corrects the value. */
  const errors = shallowReactive(new Map<string, string>())

  /** Whether the current values are valid. */
  function recheck(): boolean {
    const found = [...faults(fields.value, values.value)]
    for (const [code, message] of errors) {
      const now = found.find(fault => fault.code === code)?.message
      if (!now) errors.delete(code)
      else if (now !== message) errors.set(code, now)
    }
    return !found.length
  }

  function report(found: Fault[]): void {
    for (const { code, message } of found) if (!errors.has(code)) errors.set(code, message)
    void showMessages(found)
    rows()
      .find(row => row.shown && row.code === found[0]?.code)
      ?.reveal()
  }

  /** Pending uploads, and text that a control hasn't committed yet. */
  async function settle(): Promise<Fault[]> {
    const shown = rows().filter(row => row.shown)
    const messages = await withUploadMask(Promise.all(shown.map(row => row.settle())))
    return shown.flatMap(({ code }, place) => (messages[place] ? [{ code, message: messages[place] }] : []))
  }

  // Leaving the page while the form waits for uploads cancels the save.
  let left = false
  onBeforeUnmount(() => {
    left = true
  })

  /** Resolves to the values to submit, or to false after showing the errors to the user. */
  async function checkForm(messages = true): Promise<FormValues | false> {
    const unsettled = await settle()
    if (left) return false
    // The page may have just changed a value.
    await nextTick()
    const found = unsettled.length ? unsettled : [...faults(fields.value, values.value)]
    errors.clear()
    if (!found.length) {
      normalise(values.value, fields.value)
      return values.value
    }
    if (messages) report(once() ? found.slice(0, 1) : found)
    return false
  }

  /** The fields that the user has to check again: those in `restored`, and those whose warning appears with these values, or changes. */
  const unseen = (merged: FormValues, restored: readonly string[]): Fault[] =>
    fields.value.flatMap(field => {
      const { code = '', label = '' } = field
      const warning = kindOf(field)?.warning
      const text = warning?.(code, merged)
      const isNew = text && text !== warning?.(code, values.value)
      return isNew || restored.includes(code) ? [{ code, message: `${label}刚被他人修改，请核对` }] : []
    })

  /**
   * Checks the form together with what others have changed in the record meanwhile (`theirs`). If the result can't be saved, or contains
   * something that the user has to see first, fills it in, shows the errors and resolves to `false`. `restored` names the lists in which an
   * entry stays that the user has removed. `isRefused`: the page has found an error.
   */
  async function accept(theirs: FormValues, restored: readonly string[], isRefused = false): Promise<boolean> {
    const merged = { ...values.value, ...theirs }
    const found = [...faults(fields.value, merged), ...unseen(merged, restored)]
    if (!found.length && !isRefused) return true
    Object.assign(values.value, theirs)
    // Pages change fields that depend on others. What is stored wins.
    await nextTick()
    Object.assign(values.value, theirs)
    await nextTick()
    errors.clear()
    report(found)
    return false
  }

  return { errors, recheck, checkForm, accept }
}
