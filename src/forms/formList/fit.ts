/** Checks during development whether the codecs of a record can store the values of its form, so that no user loses a value. */
import { type Codec, idOf, markup, nameOf } from '@/entities/codecs'
import type { Entity } from '@/entities/entity'
import { changeJson } from '@/entities/json'
import type { FormField } from './fields'
import { kindOf } from './template'

type Thing = Record<string, unknown>
const isThing = (value: unknown): value is Thing => typeof value === 'object' && value !== null

const unpacked = (value: unknown) => (typeof value === 'string' && /^[[{]/.test(value) ? changeJson(value) : value)

/** Whether two values look the same to the user. A single value equals a list with this value, and records are compared by name. */
function same(entered: unknown, stored: unknown): boolean {
  if (Array.isArray(entered)) return isThing(stored) && entered.every((item, i) => same(item, [stored].flat()[i]))
  if (typeof entered === 'boolean') return entered === stored
  if (!isThing(entered)) return String(entered) === String(isThing(stored) ? (nameOf(stored) ?? stored) : stored)
  if (!isThing(stored)) return false
  const [name, storedName] = [nameOf(entered), nameOf(stored)]
  if (!name) return Object.keys(entered).every(key => same(entered[key], stored[key]))
  return storedName ? name === storedName : idOf(entered) === idOf(stored)
}

const keeps = (codec: Codec<unknown>, example: unknown): boolean => same(unpacked(example), unpacked(codec.read(example)))
const isRich = (field: FormField): boolean => 'rich' in field && Boolean(field.rich)

/** Throws for the first field whose value the record can't store. */
export function mustFit({ name, fields }: Pick<Entity<object>, 'name' | 'fields'>, form: readonly FormField[]): void {
  for (const field of form) {
    const codec = (fields as Record<string, Codec<unknown>>)[field.code ?? '']
    const kind = kindOf(field)
    const example = typeof kind?.example === 'function' ? kind.example(field) : kind?.example
    if (!codec || example === undefined || (keeps(codec, example) && isRich(field) === (codec.name === markup.name))) continue
    throw new TypeError(
      `${name}.${field.code} is read by "${codec.name ?? 'a codec of its own'}", which can't keep what a field of the kind "${field.el ?? 'input'}" gives: ${JSON.stringify(example)}`
    )
  }
}
