/**
 * Idempotency keys. When the response to a write is lost, the server may have carried it out. A retry sends the key of the first
 * attempt again, so that the server doesn't create, move or approve anything twice.
 *
 * What counts as a retry:
 * - In a form or dialog (`createSubmission`): it writes to the same endpoint again, even with changed values. This includes
 *   writes that succeeded before a later step failed, so a submission of several steps can be repeated as a whole. Where one
 *   submission sends several records to an endpoint, a changed record is only taken for one whose response was lost.
 * - Anywhere else: the page sends an equal write after a lost response. A different one may concern another record.
 */
import { currentPage } from '@/runtime/pages'

export interface Write {
  readonly key: string
  /** Method and path. */
  readonly endpoint: string
  /** Query and body as text. */
  content: string
  isPending: boolean
  /** The response to the last attempts was lost. */
  isLost: boolean
  isConfirmed: boolean
}

/** The writes of one form, dialog or page, oldest first. */
interface Writer {
  writes: Write[]
  /** In a form or dialog: the writes that the current attempt has sent already. */
  readonly sent?: Set<Write>
  /** Endpoints to which one attempt has sent several records. */
  readonly shared: Set<string>
}

const pageWriters = new WeakMap<object, Writer>()
/** By page: the form or dialog that is being submitted. */
const submitting = new WeakMap<object, Writer>()
const noPage = {}

function currentWriter(): Writer {
  const page = currentPage() ?? noPage
  const writer = submitting.get(page) ?? pageWriters.get(page) ?? { writes: [], shared: new Set() }
  if (!writer.sent) pageWriters.set(page, writer)
  return writer
}

export interface Submission {
  <T>(work: () => Promise<T>): Promise<T>
  /** Returns the writes that a retry would repeat. */
  writes(): readonly Write[]
  /** Continues with the writes of a submission that ended with the app. */
  resume(writes: readonly Write[]): void
}

/**
 * Returns a function that runs the writes of one form or dialog. After a run that throws or resolves to `false`, the next one is
 * a retry. Any other result completes the submission. What a dialog writes that a form opens while it is being submitted belongs
 * to the form.
 */
export function createSubmission(): Submission {
  const own: Writer = { writes: [], sent: new Set(), shared: new Set() }
  async function run<T>(work: () => Promise<T>): Promise<T> {
    const page = currentPage() ?? noPage
    const outer = submitting.get(page)
    const { sent } = outer ?? own
    sent?.clear()
    if (outer) return work()
    submitting.set(page, own)
    try {
      const result = await work()
      if (result !== false) own.writes = []
      return result
    } finally {
      submitting.delete(page)
    }
  }
  return Object.assign(run, {
    writes: () => own.writes,
    resume(writes: readonly Write[]) {
      own.writes = writes.map(write => ({ ...write, isPending: false, isLost: write.isPending || write.isLost }))
    }
  })
}

const describe = (value: FormDataEntryValue) =>
  typeof value === 'string' ? value : [value.name, value.size, value.type, value.lastModified]
const textOf = (body: unknown): string =>
  JSON.stringify(
    body instanceof FormData || body instanceof URLSearchParams ? [...body].map(([name, value]) => [name, describe(value)]) : body
  ) ?? ''

interface KeyedWrite {
  readonly key: string
  /** Takes the status of the response, or nothing if the response was lost. */
  settle(status?: number): void
}

/** Registers a write that is about to be sent, and returns its idempotency key. */
export function keyWrite(method: string, url: string, body: unknown): KeyedWrite {
  const [path = '', query = ''] = url.split('?')
  const endpoint = `${method} ${path}`
  const content = query + textOf(body)
  const writer = currentWriter()

  if ([...(writer.sent ?? [])].some(other => other.endpoint === endpoint)) writer.shared.add(endpoint)
  const earlier = writer.writes.filter(other => other.endpoint === endpoint && !other.isPending && !writer.sent?.has(other))
  // Another file is never a retry.
  const mayChange = writer.sent && !(body instanceof FormData)
  const repeated =
    earlier.find(other => other.content === content) ??
    (mayChange ? earlier.find(other => other.isLost || !writer.shared.has(endpoint)) : undefined)
  const write = repeated ?? { key: `${Date.now()}${Math.random()}`, endpoint, content, isPending: true, isLost: false, isConfirmed: false }
  if (!repeated) writer.writes.push(write)
  Object.assign(write, { content, isPending: true })
  writer.sent?.add(write)

  function settle(status = 0): void {
    write.isPending = false
    if (status >= 200 && status < 300) Object.assign(write, { isLost: false, isConfirmed: true })
    // A rejected retry leaves an earlier attempt as it was.
    else if (status < 400 || status >= 500) write.isLost = true
    const isOver = !write.isLost && !(writer.sent && write.isConfirmed)
    if (isOver) writer.writes = writer.writes.filter(other => other !== write)
  }
  return { key: write.key, settle }
}

type Query = Record<string, unknown> | undefined

/** Adds the key to a request: to a JSON object, otherwise to the query. Servers of another origin may refuse a header. */
export function withKey(ClientKey: string, query: Query, body: unknown): { query: Query; body: unknown } {
  const isRecord = Object.prototype.toString.call(body) === '[object Object]'
  return isRecord ? { query, body: { ...(body as object), ClientKey } } : { query: { ...query, ClientKey }, body }
}
