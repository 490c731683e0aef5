/** Columns to pick from, each of which may depend on the one before. */

/** `label` and `value` may bear other names; see `Names`. */
export type Entry = { [field: string]: unknown }
export type Value = string | number
export interface Names {
  label: string
  value: string
  children: string
}
export const defaultNames: Names = { label: 'label', value: 'value', children: 'children' }

/** One value, entry and place for each column. */
export interface QuibPick {
  value: Value[] | Value | undefined
  item: Entry[]
  index: number[] | number | undefined
  /** The column that moved last. */
  change?: number
  dataset: object
}

/** The value of a select field: the labels and the values, each joined by commas. */
export interface SelectValue {
  value: string
  code: string
  idStr: string
}

/** A plain text stands for itself. */
export const entryOf = (given: Entry | string, { label, value }: Names): Entry =>
  typeof given === 'string' ? { [label]: given, [value]: given } : given

/** The entries of so many columns, of which each lists what lies under the choice in the one before. */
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

/** The entries and whatever a stored text says that isn't among them: who opens and confirms it changes nothing. */
export function withStored(entries: readonly Entry[], text: unknown, mark: string, level: number): readonly Entry[] {
  const [label, ...rest] = String(text ?? '').split(mark)
  if (!label || !level) return entries
  const known = entries.find(entry => entry.label === label)
  const children = withStored((known?.children ?? []) as Entry[], rest.join(mark), mark, level - 1)
  const entry = { value: '', ...known, label, children }
  return known ? entries.map(other => (other === known ? entry : other)) : [entry, ...entries]
}

/** Where the columns stand for a stored text, if there is one: as far as its parts are found, level by level. */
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

/** The rest of a stored text behind its columns. */
export const streetOf = (text: unknown, mark: string, level: number): string =>
  String(text ?? '')
    .split(mark)
    .slice(level)
    .join(mark)

/** Labels and values of a pick as texts. A street was typed, and has no value. */
export const joinPick = (item: readonly Entry[], mark: string) => ({
  value: item.map(({ label }) => label).join(mark),
  ids: item.map(({ value }) => value ?? '').join(mark)
})
