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

/** Adds the parts of a stored text that the entries don't contain, so that opening and confirming the picker doesn't change it. */
export function withStored(entries: readonly Entry[], text: unknown, mark: string, level: number): readonly Entry[] {
  const [label, ...rest] = String(text ?? '').split(mark)
  if (!label || !level) return entries
  const known = entries.find(entry => entry.label === label)
  const children = withStored((known?.children ?? []) as Entry[], rest.join(mark), mark, level - 1)
  const entry = { value: '', ...known, label, children }
  return known ? entries.map(other => (other === known ? entry : other)) : [entry, ...entries]
}

/** Returns the values of a stored text, up to the first part that isn't found. */
export function valuesOf(entries: readonly Entry[], text: unknown, mark: string): Value[] {
  const values: Value[] = []
  let options = entries
  for (const part of String(text ?? '').split(mark)) {
    const entry = options.find(({ label }) => label === part)
    if (!entry) break
    values.push(entry.value as Value)
    options = (entry.children ?? []) as Entry[]
  }
  return values
}

/** Returns the street: the part of a stored text after its columns. */
export const streetOf = (text: unknown, mark: string, level: number): string =>
  String(text ?? '')
    .split(mark)
    .slice(level)
    .join(mark)

/** Returns the labels and values of a selection as texts. A typed street has no value. */
export const joinPick = (item: readonly Entry[], mark: string) => ({
  value: item.map(({ label }) => label).join(mark),
  ids: item.map(({ value }) => value ?? '').join(mark)
})
