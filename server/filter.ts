/**
 * Parses the filters of lists: AuditStatus=3 And (Name.Contains("楼") Or StartTime >= DateTime(2026,3,5))
 *
 *   field   Name, or that of a related record: Parent.ID; of a date also StartTime.Value.Year, Month and Day
 *   value   12, -1, true, false, null, "text" (with \" and \\ inside), GUID("…"), DateTime(year,month,day)
 *
 * Names and keywords are case-insensitive. And binds tighter than Or.
 */
import { moment } from './clock'
import { type FieldReaders, path, type Read, textOf } from './fields'
import { throwHttpError } from './httpError'

type Condition<T> = (row: T) => boolean

const token = /\s*(?:"((?:[^"\\]|\\.)*)"|(-?\d+(?:\.\d+)?)|([\p{L}_][\p{L}\p{N}_]*)|(==|!=|>=|<=|[=<>().,]))\s*/suy

interface Token {
  text?: string
  number?: number
  /** A name or an operator, in lower case. */
  word?: string
  /** The name as written. */
  name?: string
}

function split(source: string): Token[] {
  const found: Token[] = []
  token.lastIndex = 0
  while (token.lastIndex < source.length) {
    const at = token.lastIndex
    const match = token.exec(source)
    if (!match) return throwHttpError(`查询条件有误：${source.slice(at, at + 20)}`)
    const [, text, number, name, sign] = match
    if (text !== undefined) found.push({ text: text.replaceAll(/\\(.)/gs, '$1') })
    else if (number !== undefined) found.push({ number: Number(number) })
    else found.push({ word: (name ?? sign)?.toLowerCase(), name })
  }
  return found
}

/** Compares a field's value with a constant: negative, 0, positive, or NaN if they can't be compared. */
type Compare = (value: unknown) => number
const order = (a: string | number, b: string | number): number => (a === b ? 0 : a < b ? -1 : 1)

const toNothing: Compare = value => (value == null ? 0 : Number.NaN)
const toNumber =
  (number: number): Compare =>
  value =>
    value == null || value === '' || typeof value === 'object' ? Number.NaN : Number(value) - number
// A missing flag counts as false.
const toFlag =
  (flag: boolean): Compare =>
  value =>
    typeof value === 'object' && value ? Number.NaN : Number(value ?? false) - Number(flag)
const toText =
  (text: string): Compare =>
  value =>
    value == null ? Number.NaN : order(textOf(value), text)
const toDate =
  (date: string): Compare =>
  value =>
    typeof value === 'string' && value ? order(moment(value), date) : Number.NaN
function toID(id: string): Compare {
  const wanted = id.toLowerCase()
  return value => (typeof value === 'string' ? order(value.toLowerCase(), wanted) : Number.NaN)
}

const signs: Record<string, (standing: number) => boolean> = {
  '=': standing => standing === 0,
  '==': standing => standing === 0,
  '!=': standing => standing !== 0,
  '>': standing => standing > 0,
  '<': standing => standing < 0,
  '>=': standing => standing >= 0,
  '<=': standing => standing <= 0
}

interface Operand<T> {
  read: Read<T>
  /** Only constants have one. */
  compare?: Compare
}

const words: Record<string, Operand<unknown>> = {
  null: { read: () => null, compare: toNothing },
  true: { read: () => true, compare: toFlag(true) },
  false: { read: () => false, compare: toFlag(false) }
}

/** Returns a function that tests whether a record matches the filter. An empty filter matches every record. Throws for an invalid one. */
export function condition<T extends object>(source: string, readers?: FieldReaders<T>): Condition<T> {
  const tokens = split(source)
  let at = 0

  const fail = (): never => throwHttpError(`查询条件有误：${source}`)
  /** Whether the next token is this word. If so, goes past it. */
  function next(word: string): boolean {
    if (tokens[at]?.word !== word) return false
    at++
    return true
  }
  const expect = (word: string): void => void (next(word) || fail())
  const take = <K extends keyof Token>(kind: K): NonNullable<Token[K]> => tokens[at++]?.[kind] ?? fail()

  /** Rejects an unknown field: it would match nothing, as if there were no records. */
  function read(names: string[]): Read<T> {
    const [first = ''] = names
    return (readers?.knows?.(first.toLowerCase()) ?? true) ? path(names, readers) : throwHttpError(`查询条件有误：没有“${first}”字段`)
  }

  function either(): Condition<T> {
    const first = both()
    if (!next('or')) return first
    const second = either()
    return row => first(row) || second(row)
  }

  function both(): Condition<T> {
    const first = single()
    if (!next('and')) return first
    const second = both()
    return row => first(row) && second(row)
  }

  function single(): Condition<T> {
    if (next('(')) {
      const inner = either()
      expect(')')
      return inner
    }
    const left = operand()
    if (typeof left === 'function') return left
    const test = signs[take('word')] ?? fail()
    const right = operand()
    if (typeof right === 'function') return fail()
    const { compare } = right
    if (!compare) return fail()
    if (!left.compare) return row => test(compare(left.read(row)))
    const always = test(compare(left.read({} as T)))
    return () => always
  }

  /** Parses a field or a constant. A text search such as Name.Contains("楼") is already a whole condition. */
  function operand(): Operand<T> | Condition<T> {
    const { text, number, word = '', name } = tokens[at++] ?? fail()
    if (text !== undefined) return { read: () => text, compare: toText(text) }
    if (number !== undefined) return { read: () => number, compare: toNumber(number) }
    if (!name) return fail()
    if (Object.hasOwn(words, word)) return words[word] as Operand<T>
    if (next('(')) return call(word)
    const names = [name]
    while (next('.')) names.push(take('name'))
    return next('(') ? search(names) : { read: read(names) }
  }

  function call(word: string): Operand<T> {
    if (word === 'guid') {
      const id = take('text')
      expect(')')
      return { read: () => id, compare: toID(id) }
    }
    if (word !== 'datetime') return fail()
    const year = take('number')
    expect(',')
    const month = take('number')
    expect(',')
    const day = take('number')
    expect(')')
    const date = [year, month, day].map(part => String(part).padStart(2, '0')).join('-')
    if (new Date(`${date}T00:00:00Z`).getUTCDate() !== day) return fail()
    const midnight = `${date}T00:00:00`
    return { read: () => midnight, compare: toDate(midnight) }
  }

  function search(names: string[]): Condition<T> {
    if (names.pop()?.toLowerCase() !== 'contains' || !names.length) return fail()
    const from = read(names)
    const wanted = take('text')
    expect(')')
    if (wanted.toLowerCase() === wanted.toUpperCase()) return row => textOf(from(row)).includes(wanted)
    const anyCase = new RegExp(wanted.replaceAll(/[\\^$.*+?()[\]{}|]/g, '\\$&'), 'i')
    return row => anyCase.test(textOf(from(row)))
  }

  if (!tokens.length) return () => true
  const whole = either()
  return at === tokens.length ? whole : fail()
}
