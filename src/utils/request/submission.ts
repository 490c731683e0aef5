/**
 * Finds out which writes belong together: those of a submission, such as the saving of a form, otherwise those of a page. Among these,
 * idempotency.ts finds the earlier attempts of a write.
 */
import { currentPage, type Page } from '@/runtime/pages'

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

/** As an earlier version has stored it with a draft. The endpoint contains the server. */
interface EarlierWrite extends Omit<Write, 'target'> {
  readonly endpoint: string
}

/** Returns the `target` of a write. */
export const targetOf = (endpoint: string, record: string | number = '', files: unknown[] = []) => JSON.stringify([endpoint, record, files])

/** The writes of one submission or page, oldest first. */
interface Writer {
  writes: Write[]
  /** In a submission: the writes that the current attempt has sent already. */
  readonly sent?: Set<Write>
  /** Whether it contains what else is submitted on its page while it is running. */
  opensForms?: boolean
}

const pageWriters = new WeakMap<object, Writer>()
const noPage = { submissions: new Set<object>() }

/** Returns the running submission of a page to which other writes belong, if there is one. */
function submissionOf({ submissions }: Pick<Page, 'submissions'>): Writer | undefined {
  const running = [...submissions] as Writer[]
  return running.find(({ opensForms }) => opensForms) ?? running[0]
}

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
 * Returns a function that sends a request for the current submission. A `once` that can run beside another submission of its page needs it
 * for requests after an `await`, which would otherwise belong to the other one.
 */
export function keepSubmission(): <T>(send: () => T) => T {
  const writer = calling
  return send => callFor(writer, send)
}

/** Returns the submission or the page to which a write belongs that is sent now. */
export function currentWriter(): Writer {
  const page = currentPage() ?? noPage
  const writer = calling ?? submissionOf(page) ?? pageWriters.get(page) ?? { writes: [] }
  if (!writer.sent) pageWriters.set(page, writer)
  return writer
}

export interface Submission {
  /** `opensForms` is true by default: what is submitted in a dialog that `work` opens is a part of it. */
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
    const outer = submissionOf(page)
    if (outer?.opensForms) {
      outer.sent?.clear()
      return callFor(outer, work)
    }
    sent.clear()
    own.opensForms = opensForms
    page.submissions.add(own)
    try {
      const result = await callFor(own, work)
      if (result !== false) own.writes = own.writes.filter(write => write.isLost && !sent.has(write))
      return result
    } finally {
      page.submissions.delete(own)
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
