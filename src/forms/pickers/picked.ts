/** What a field holds of people, records and options: a list or its JSON text, or one of them alone. */
import { idOf, nameOf } from '@/entities/codecs'
import { parseList, parseRecord } from '@/entities/json'

type Thing = Record<string, unknown>

/** All that are chosen. One without a name stands for nobody. */
export function chosenIn<T extends object = Thing>(held: unknown): T[] {
  const one = parseRecord(held)
  return one ? ([one].filter(nameOf) as T[]) : parseList<T>(held)
}

/** The same, with identifier and name under the keys that a picker knows. */
export const pickedOf = <T extends object>(held: unknown, idKey: keyof T & string, nameKey: keyof T & string): T[] =>
  chosenIn(held).map(one => ({ ...one, [idKey]: one[idKey] ?? idOf(one), [nameKey]: one[nameKey] ?? nameOf(one) }) as T)

/** A field that holds one of them alone goes on doing so. */
export function inShape(held: unknown, picked: readonly object[]): unknown {
  if (typeof held !== 'object' || held === null || Array.isArray(held)) return picked
  return picked[0] ?? Object.fromEntries(Object.keys(held).map(key => [key, '']))
}
