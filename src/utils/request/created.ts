/**
 * A server that doesn't know idempotency keys would create a record again when its response was lost. So an equal retry first looks for the
 * record among the newest ones of its type.
 */
import { isGuid } from '../where'

type Fields = Record<string, unknown>

const isEmpty = (value: unknown) => value === undefined || value === null || value === '' || value === '[]'
const textOf = (value: unknown) => String(value).replace(/^(\d{4}-\d\d-\d\d)T/, '$1 ')
/** Servers store dates as times, and add seconds to times. */
function isEqual(stored: unknown, sent: unknown): boolean {
  const [text, start] = [textOf(stored), textOf(sent)]
  return text === start || (/^\d{4}-\d\d-\d\d/.test(start) && text.startsWith(start))
}

/** Whether the row contains the sent value. A related record can be stored as its ID, and what isn't a field of the record is dropped. */
function has(row: Fields, name: string, value: unknown): boolean {
  if (isEmpty(value)) return true
  if (!(value instanceof Object)) return !(name in row) || isEqual(row[name], value)
  const { ID } = value as Fields
  return !ID || [(row[name] as Fields | null | undefined)?.ID, row[`${name}_ID`]].includes(ID)
}

/** Returns the URLs that may list a new record: the one it was posted to and, if that ends with an action, the one of its type. */
export function listsOf(url: string): string[] {
  const [, type] = /^(\/api\/\w+\/[^/]+\/\w+)\/\w+(?:\?|$)/.exec(url) ?? []
  return type ? [url, type] : [url]
}

/**
 * Returns the row that the user has created from `body`, not before `since`: colleagues may have written the same. A server that knows
 * revisions also knows keys, and needs no help.
 */
export function findCreated(response: object, body: unknown, since: string, userID = ''): Fields | undefined {
  const rows = ([response, ...Object.values(response)].find(Array.isArray) ?? []) as Fields[]
  // The `ID` in the body of a new record is that of its parent, from the URL.
  const sent = Object.entries(body as Fields).filter(([name]) => name !== 'ID')
  const texts = sent.filter(([, value]) => typeof value === 'string' && !isEmpty(value) && !isGuid(value))
  return rows.find(
    row =>
      !('Revision' in row) &&
      textOf(row.CreatedTime) >= since &&
      JSON.stringify(row.CreatedUserInfo ?? userID).includes(userID) &&
      texts.some(([name, value]) => row[name] === value) &&
      sent.every(([name, value]) => has(row, name, value))
  )
}
