/**
 * Filters of the server's lists: where`AuditStatus=${3} And Name.Contains(${word})`.
 * Values are escaped by their type, so that text from the user can't end its quotes or add a condition.
 */

/** A filter made by this module. Lists accept no other. */
export class Where {
  readonly #text: string
  constructor(text: string) {
    this.#text = text
  }
  toString(): string {
    return this.#text
  }
}

interface Literal {
  readonly literal: string
}
type Value = string | number | boolean | null | Literal | Where

const guidPattern = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i
/** Whether a value is the ID of a record. */
export const isGuid = (text: unknown): text is string => typeof text === 'string' && guidPattern.test(text)
export const noGuid = '00000000-0000-0000-0000-000000000000'

/** An ID. An invalid one matches no record. */
export const guid = (id: string | undefined): Literal => ({ literal: `GUID("${isGuid(id) ? id : noGuid}")` })

/** A day, from a date or a text that begins with one. */
export function startOfDay(date: string | Date, daysLater = 0): Literal {
  const start = typeof date === 'string' ? new Date(`${date.slice(0, 10).replaceAll('-', '/')} 00:00`) : date
  const result = new Date(start.getFullYear(), start.getMonth(), start.getDate() + daysLater)
  if (Number.isNaN(result.getTime())) throw new RangeError(`Not a day: ${date}`)
  return { literal: `DateTime(${result.getFullYear()},${result.getMonth() + 1},${result.getDate()})` }
}

function write(value: Value): string {
  if (value instanceof Where) return `(${value})`
  if (typeof value === 'object' && value) return value.literal
  return typeof value === 'string' ? `"${value.replaceAll(/["\\]/g, '\\$&')}"` : String(value)
}

export const where = (parts: TemplateStringsArray, ...values: Value[]): Where =>
  new Where(parts.reduce((text, part, i) => text + write(values[i - 1] ?? null) + part))

/** Joins filters for a list of the server with "And". Empty ones are left out. */
export const combineFilters = (...filters: (Where | false | '' | undefined)[]): Where =>
  new Where(['1=1', ...filters.filter(Boolean).map(filter => `(${filter})`)].join(' And '))

/** Matches the records whose field contains the ID of one of the given records. */
export const hasOneOf = (field: string, records: readonly { ID: string }[]): Where =>
  new Where(records.map(({ ID }) => `${field}=${guid(ID).literal}`).join(' Or '))

/** Matches the days from one to another, including both. Either may be missing. */
export const between = (field: string, from?: string, to?: string): Where =>
  combineFilters(from && new Where(`${field} >= ${startOfDay(from).literal}`), to && new Where(`${field} < ${startOfDay(to, 1).literal}`))
