/**
 * The input of dialogs that the server has rejected because another user had changed the record. Such a dialog closes, so that the user sees
 * the current record, and begins with the same input when it is opened again.
 */
import { merge } from '@/entities/merge'
import type { Page } from '@/runtime/pages'
import type { FormValues } from './fields'

interface Input {
  /** The initial values of the dialog. */
  before: FormValues
  typed: FormValues
}
const inputs = new WeakMap<Page, Map<string, Input>>()

/** Stores the input of a dialog for the next time that its page opens it. */
export function storeRejected(page: Page, name: string, input: Input): void {
  inputs.set(page, new Map(inputs.get(page)).set(name, input))
}

/** Returns the stored input once, merged with the dialog's present initial values. */
export function takeRejected(page: Page, name: string, values: FormValues): FormValues | undefined {
  const input = inputs.get(page)?.get(name)
  inputs.get(page)?.delete(name)
  return input && merge({}, input.before, input.typed, values)
}
