/** Fields that take one or several of some entries, which are plain texts or have a value of their own. */

interface Entry<V> {
  value: V
  label: string
}
export const entriesOf = <V extends string | number>(list: readonly (string | Entry<V>)[] = []): Entry<V | string>[] =>
  list.map(entry => (typeof entry === 'string' ? { value: entry, label: entry } : entry))

/** The labels of the chosen entries. */
export const labelsOf = (entries: readonly Entry<unknown>[], chosen: readonly unknown[]): string =>
  chosen.map(value => entries.find(entry => entry.value === value)?.label ?? value).join()

/** The values of a field that takes several. Older records join them with commas. */
export function chosenOf(value: unknown): (string | number)[] {
  if (Array.isArray(value)) return value
  const text = String(value ?? '')
  return text && text !== '[]' ? text.split(',') : []
}
