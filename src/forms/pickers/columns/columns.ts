/** The columns of a picker. Each can depend on the previous one. */

/** `label` and `value` can have other names, see `Names`. */
export type Entry = { [field: string]: unknown }
export type Value = string | number
export interface Names {
  label: string
  value: string
  children: string
}
export const defaultNames: Names = { label: 'label', value: 'value', children: 'children' }

/** The values, entries and indexes, one for each column. */
export interface QuibPick {
  value: Value[] | Value | undefined
  item: Entry[]
  index: number[] | number | undefined
  /** The column that was changed last. */
  change?: number
  dataset: object
}

/** The value of a select field: the labels and the values, each joined by commas. */
export interface SelectValue {
  value: string
  code: string
  idStr: string
}

/** A plain text is both label and value. */
export const entryOf = (given: Entry | string, { label, value }: Names): Entry =>
  typeof given === 'string' ? { [label]: given, [value]: given } : given

/** Returns the entries of dependent columns: each lists the children of the previous column's selection. */
export function linkedColumns(entries: readonly Entry[], chosen: readonly unknown[], level: number, names: Names): Entry[][] {
  const columns: Entry[][] = []
  let options = [...entries]
  while (columns.length < level) {
    const value = chosen[columns.length]
    const entry = options.find(option => option[names.value] === value) ?? options[0]
    columns.push(options)
    options = [...((entry?.[names.children] ?? []) as Entry[])]
  }
  return columns
}

/** Adds the stored labels that the entries don't contain, one for each column, so that opening and confirming the picker doesn't change them. */
export function withStored(entries: readonly Entry[], [label, ...rest]: readonly string[]): readonly Entry[] {
  if (!label) return entries
  const known = entries.find(entry => entry.label === label)
  const children = withStored((known?.children ?? []) as Entry[], rest)
  const entry = { value: '', ...known, label, children }
  return known ? entries.map(other => (other === known ? entry : other)) : [entry, ...entries]
}

/** Returns the values of the stored labels, up to the first one that isn't found. */
export function valuesOf(entries: readonly Entry[], labels: readonly string[]): Value[] {
  const values: Value[] = []
  let options = entries
  for (const stored of labels) {
    const entry = options.find(({ label }) => label === stored)
    if (!entry) break
    values.push(entry.value as Value)
    options = (entry.children ?? []) as Entry[]
  }
  return values
}

/** Splits a stored address into the labels of its columns and the street, which can contain the separator itself. */
export function splitAddress(text: string | null | undefined, mark: string, level: number): { labels: string[]; street: string } {
  const parts = (text ?? '').split(mark)
  return { labels: parts.slice(0, level), street: parts.slice(level).join(mark) }
}

/** Returns the labels and values of a selection as texts. A typed street has no value. */
export const joinPick = (item: readonly Entry[], mark: string) => ({
  value: item.map(({ label }) => label).join(mark),
  ids: item.map(({ value }) => value ?? '').join(mark)
})
