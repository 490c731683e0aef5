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
import { currentPage } from '@/runtime/pages'
import { currentTime } from '../clock'

export interface Write {
  readonly key: string
  /** The minute before the first attempt, in the server's time. An earlier version hasn't stored it. */
  readonly since?: string
  /** Method and path, the name of the record, and the files. */
  readonly target: string
  /** Query and body as text. */
  content: string
  isPending: boolean
  /** The response to the last attempts was lost. */
  isLost: boolean
  /** The response, once there is one. */
  confirmed?: { response: unknown }
}

/** As version 1.0.0 stored it at first: it names the server, and no record. */
interface EarlierWrite extends Omit<Write, 'target'> {
  readonly endpoint: string
}

const targetOf = (endpoint: string, record: string | number = '', files: unknown[] = []) => JSON.stringify([endpoint, record, files])

/** The writes of one submission or page, oldest first. */
interface Writer {
  writes: Write[]
  /** In a submission: the writes that the current attempt has sent already. */
  readonly sent?: Set<Write>
  opensForms?: boolean
}

const pageWriters = new WeakMap<object, Writer>()
/** The running submissions of each page. The one that opens forms is the first. */
const submitting = new WeakMap<object, readonly Writer[]>()
const noPage = {}

/** The submission whose function is being called now. It is only known until the function awaits something. */
let calling: Writer | undefined
function callFor<T>(writer: Writer | undefined, call: () => T): T {
  const outer = calling
  calling = writer
  try {
    return call()
  } finally {
    calling = outer
  }
}

/**
 * Returns a function that sends a request for the submission that calls this. A `once` that can run beside another submission of its page
 * needs it for requests after an `await`: they would belong to the other one.
 */
export function keepSubmission(): <T>(send: () => T) => T {
  const writer = calling
  return send => callFor(writer, send)
}

function currentWriter(): Writer {
  const page = currentPage() ?? noPage
  const writer = calling ?? submitting.get(page)?.[0] ?? pageWriters.get(page) ?? { writes: [] }
  if (!writer.sent) pageWriters.set(page, writer)
  return writer
}

export interface Submission {
  /** `opensForms`, true by default: what else is submitted on the page during the work is a part of it. */
  <T>(work: () => Promise<T>, options?: { opensForms?: boolean }): Promise<T>
  /** Returns the writes that a retry would repeat. */
  writes(): readonly Write[]
  /** Continues with the writes of a submission that ended with the app. An earlier version may have stored them. */
  resume(writes: readonly (Write | EarlierWrite)[]): void
}

/**
 * Returns a function that runs the writes of one submission. After a run that throws or resolves to `false`, the next one is a
 * retry. Any other result completes the submission, except for lost writes that this run hasn't repeated. What a dialog writes that a form
 * opens while it is being submitted belongs to the form.
 */
export function createSubmission(): Submission {
  const sent = new Set<Write>()
  const own: Writer = { writes: [], sent }
  async function run<T>(work: () => Promise<T>, { opensForms = true } = {}): Promise<T> {
    const page = currentPage() ?? noPage
    const running = () => submitting.get(page) ?? []
    const [outer] = running()
    if (outer?.opensForms) {
      outer.sent?.clear()
      return callFor(outer, work)
    }
    sent.clear()
    own.opensForms = opensForms
    submitting.set(page, opensForms ? [own, ...running()] : [...running(), own])
    try {
      const result = await callFor(own, work)
      if (result !== false) own.writes = own.writes.filter(write => write.isLost && !sent.has(write))
      return result
    } finally {
      submitting.set(
        page,
        running().filter(writer => writer !== own)
      )
    }
  }
  return Object.assign(run, {
    writes: () => own.writes,
    resume(writes: readonly (Write | EarlierWrite)[]) {
      own.writes = writes.map(write => ({
        ...write,
        target: 'target' in write ? write.target : targetOf(write.endpoint.replace(/ .*?(?=\/api\/)/, ' ')),
        isPending: false,
        isLost: write.isPending || write.isLost
      }))
    }
  })
}

let recordName: string | number = ''
/**
 * Names the record that the request in `send` is about, where a submission or a page sends several to the same endpoint. A retry is known by
 * the name.
 */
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
