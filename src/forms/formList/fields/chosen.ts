/** Fields that take one or several of some entries, which are plain texts or have a value of their own. */

import type { FormField } from '../fields'

interface Entry<V> {
  value: V
  label: string
}
export const entriesOf = <V extends string | number>(list: readonly (string | Entry<V>)[] = []): Entry<V | string>[] =>
  list.map(entry => (typeof entry === 'string' ? { value: entry, label: entry } : entry))

/** The choices of a select field that are so few and short that they fit into the form, without a picker. */
export function fewChoices(field: FormField): Entry<string>[] | undefined {
  let entries: Entry<string>[] = []
  if (field.el === 'selectPop' && !field.Pop) entries = entriesOf(field.typeList?.map(({ text }) => text))
  if (field.el === 'select' && !field.search && (field.level ?? 1) === 1)
    entries = (field.list ?? []).map((entry, i) =>
      typeof entry === 'string' ? { value: `${i}`, label: entry } : { value: `${entry.value}`, label: entry.label }
    )
  const { length } = entries.map(({ label }) => label).join('')
  return entries.length > 1 && entries.length < 5 && length <= 16 ? entries : undefined
}

/** The labels of the chosen entries. */
export const labelsOf = (entries: readonly Entry<unknown>[], chosen: readonly unknown[]): string =>
  chosen.map(value => entries.find(entry => entry.value === value)?.label ?? value).join()

/** The values of a field that takes several. Older records join them with commas. */
export function chosenOf(value: unknown): (string | number)[] {
  if (Array.isArray(value)) return value
  const text = String(value ?? '')
  return text && text !== '[]' ? text.split(',') : []
}
