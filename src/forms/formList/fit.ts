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
function same(given: unknown, kept: unknown): boolean {
  if (Array.isArray(given)) return isThing(kept) && given.every((one, place) => same(one, [kept].flat()[place]))
  if (!isThing(given))
    return typeof given === 'boolean' ? given === kept : String(given) === String(isThing(kept) ? (nameOf(kept) ?? kept) : kept)
  if (!isThing(kept)) return false
  const name = nameOf(given)
  return name
    ? name === nameOf(kept) || (!nameOf(kept) && idOf(given) === idOf(kept))
    : Object.keys(given).every(key => same(given[key], kept[key]))
}

const keeps = (codec: Codec<unknown>, example: unknown): boolean => same(unpacked(example), unpacked(codec.read(example)))
const isRich = (field: FormField): boolean => 'rich' in field && Boolean(field.rich)

/** Throws for the first field whose value the record can't store. */
export function mustFit({ name, fields }: Pick<Entity<object>, 'name' | 'fields'>, form: readonly FormField[]): void {
  for (const field of form) {
    const codec = (fields as Record<string, Codec<unknown>>)[field.code ?? '']
    const { gives } = kindOf(field) ?? {}
    const example = typeof gives === 'function' ? gives(field) : gives
    if (!codec || example === undefined || (keeps(codec, example) && isRich(field) === (codec.name === markup.name))) continue
    throw new TypeError(
      `${name}.${field.code} is read by "${codec.name ?? 'a codec of its own'}", which can't keep what a field of the kind "${field.el ?? 'input'}" gives: ${JSON.stringify(example)}`
    )
  }
}
