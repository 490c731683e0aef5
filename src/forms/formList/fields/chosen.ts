/** Helpers for fields with one or several choices. A choice is a text, or has a separate value. */

import type { FormField } from '../fields'

interface Entry<V> {
  value: V
  label: string
}
export const entriesOf = <V extends string | number>(list: readonly (string | Entry<V>)[] = []): Entry<V | string>[] =>
  list.map(entry => (typeof entry === 'string' ? { value: entry, label: entry } : entry))

/**
 * Returns the choices of a select field if they are few and short enough to be shown in the form, without a picker. There, two choices with
 * the same text, such as two stamps, couldn't be told apart.
 */
export function fewChoices(field: FormField): Entry<string>[] | undefined {
  let entries: Entry<string>[] = []
  if (field.el === 'selectPop' && !field.Pop) entries = entriesOf(field.typeList?.map(({ text }) => text))
  if (field.el === 'select' && !field.search && (field.level ?? 1) === 1)
    entries = (field.list ?? []).map((entry, i) =>
      typeof entry === 'string' ? { value: `${i}`, label: entry } : { value: `${entry.value}`, label: entry.label }
    )
  const labels = new Set(entries.map(({ label }) => label))
  const isShort = entries.length > 1 && entries.length < 5 && [...labels].join('').length <= 16
  return isShort && labels.size === entries.length ? entries : undefined
}

/** The labels of the chosen entries. */
export const labelsOf = (entries: readonly Entry<unknown>[], chosen: readonly unknown[]): string =>
  chosen.map(value => entries.find(entry => entry.value === value)?.label ?? value).join()

/** Returns the values of a multiple-choice field. Older records join them with commas. */
export function chosenOf(value: unknown): (string | number)[] {
  if (Array.isArray(value)) return value
  const text = String(value ?? '')
  return text && text !== '[]' ? text.split(',') : []
}
