/** Reads the picked people, records or options of a field: a list, its JSON text, or a single one. */
import { idOf, nameOf } from '@/entities/codecs'
import { parseList, parseRecord } from '@/entities/json'

type Thing = Record<string, unknown>

/** Returns all selected entries. Entries without a name are empty. */
export function chosenIn<T extends object = Thing>(value: unknown): T[] {
  const one = parseRecord(value)
  return one ? ([one].filter(nameOf) as T[]) : parseList<T>(value)
}

/** The same, with ID and name in the fields that pickers use. */
export const pickedOf = <T extends object>(value: unknown, idKey: keyof T & string, nameKey: keyof T & string): T[] =>
  chosenIn(value).map(one => ({ ...one, [idKey]: one[idKey] ?? idOf(one), [nameKey]: one[nameKey] ?? nameOf(one) }) as T)

/** A field with a single entry instead of a list keeps this format. */
export function inShape(value: unknown, picked: readonly object[]): unknown {
  if (typeof value !== 'object' || value === null || Array.isArray(value)) return picked
  return picked[0] ?? Object.fromEntries(Object.keys(value).map(key => [key, '']))
}
