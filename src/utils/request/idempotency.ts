/**
 * Idempotency keys. When the response to a write is lost, the server may have carried it out. A retry sends the key of the first
 * attempt again, so that the server doesn't create, move or approve anything twice.
 *
 * What counts as a retry:
 * - In a submission, which every form, dialog and `once` has: it writes to the same endpoint again, even with changed values. This
 *   includes writes that succeeded before a later step failed, so a submission of several steps can be repeated as a whole. Where one
 *   submission sends several records to an endpoint, `forRecord` names each. Other files are always another record.
 * - For a button without input: the page sends an equal write after a lost response, and couldn't load its data again since.
 */
import { currentTime } from '../clock'
import { currentWriter, targetOf, type Write } from './submission'

let recordName: string | number = ''
/** Names the record that `send` sends, where a submission or a page sends several to the same endpoint. A retry has the same name. */
export function forRecord<T>(name: string | number, send: () => Promise<T>): Promise<T> {
  recordName = name
  try {
    return send()
  } finally {
    recordName = ''
  }
}

const describe = (value: FormDataEntryValue) =>
  typeof value === 'string' ? value : [value.name, value.size, value.type, value.lastModified]
const textOf = (body: unknown): string =>
  JSON.stringify(
    body instanceof FormData || body instanceof URLSearchParams ? [...body].map(([name, value]) => [name, describe(value)]) : body
  ) ?? ''
const filesOf = (body: unknown) => (body instanceof FormData ? [...body.values()].filter(value => value instanceof Blob).map(describe) : [])

interface KeyedWrite {
  readonly key: string
  /** The response to an equal write of the same submission, which needn't be sent again. */
  readonly confirmed?: { response: unknown }
  /** An earlier attempt with the same content may have been carried out since then. */
  readonly lostSince?: string
  /**
   * Takes the status and the response, or nothing if the response was lost. Returns a function for a lost write: call it once the user has
   * seen whether the server has carried it out, so that the next one is no retry.
   */
  settle(status?: number, response?: unknown): (() => void) | undefined
}

/** Registers a write that is about to be sent, and returns its idempotency key. `isEntered`: it contains what the user has entered. */
export function keyWrite(method: string, url: string, query: unknown, body: unknown, isEntered = false): KeyedWrite {
  const [path = '', flags = ''] = url.split('?')
  const endpoint = `${method} ${path}`
  const files = filesOf(body)
  const isNamed = recordName !== '' || files.length > 0
  const target = targetOf(endpoint, recordName, files)
  const content = flags + textOf(query) + textOf(body)
  const writer = currentWriter()
  const { sent } = writer
  if (isEntered && !sent && !isNamed)
    console.error(`${endpoint} sends what the user has entered, but belongs to no submission: see common/once.ts.`)
  if (sent && [...sent].some(other => other.target === target && other.content !== content))
    console.error(`A submission sends several records to ${endpoint}: name each with forRecord().`)

  const earlier = writer.writes.filter(other => other.target === target && !other.isPending && !sent?.has(other))
  // A changed write can only be a retry in a submission, or if it names its record.
  const repeated = earlier.find(other => other.content === content) ?? (sent || isNamed ? earlier[0] : undefined)
  const since = currentTime().subtract(1, 'minute').format('YYYY-MM-DD HH:mm')
  const write: Write = repeated ?? { key: `${Date.now()}${Math.random()}`, since, target, content, isPending: false, isLost: false }
  if (!repeated) writer.writes.push(write)
  sent?.add(write)
  if (write.confirmed && !write.isLost && write.content === content) return { key: write.key, confirmed: write.confirmed, settle() {} }
  const earlierContent = write.content
  const lostSince = write.isLost && earlierContent === content ? write.since : undefined
  Object.assign(write, { content, isPending: true })

  const forget = () => {
    writer.writes = writer.writes.filter(other => other !== write)
  }
  function settle(status = 0, response?: unknown): (() => void) | undefined {
    write.isPending = false
    if (status >= 200 && status < 300) Object.assign(write, { isLost: false, confirmed: { response } })
    else if (status >= 400 && status < 500) {
      // A rejected retry leaves an earlier attempt as it was, and isn't what the server has confirmed.
      write.content = earlierContent
      sent?.delete(write)
    } else write.isLost = true
    if (!write.isLost && !(sent && write.confirmed)) forget()
    return write.isLost && !isNamed ? forget : undefined
  }
  return { key: write.key, lostSince, settle }
}
