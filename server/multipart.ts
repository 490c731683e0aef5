/** Reads the file in a multipart form as a stream, so that a large upload doesn't fill the memory or block other requests. */
import { throwHttpError } from './httpError'

interface Received {
  name: string
  type: string
  content: AsyncIterable<Uint8Array>
}

/** Marks a boundary between two parts of the form. */
const boundary = Symbol('boundary')
type Piece = Buffer | typeof boundary

async function* splitAtBoundaries(body: AsyncIterable<Uint8Array>, mark: Buffer): AsyncGenerator<Piece, undefined> {
  // The first boundary has no line break before it.
  let buffered = Buffer.from('\r\n')
  for await (const chunk of body) {
    buffered = Buffer.concat([buffered, chunk])
    for (let at = buffered.indexOf(mark); at >= 0; at = buffered.indexOf(mark)) {
      yield buffered.subarray(0, at)
      yield boundary
      buffered = buffered.subarray(at + mark.length)
    }
    // The rest may contain the start of the next boundary.
    const safe = buffered.length - mark.length + 1
    if (safe <= 0) continue
    yield buffered.subarray(0, safe)
    buffered = buffered.subarray(safe)
  }
}

async function* upToBoundary(first: Buffer, pieces: AsyncGenerator<Piece, undefined>): AsyncGenerator<Buffer> {
  yield first
  for (;;) {
    const { value } = await pieces.next()
    if (value === boundary) return
    yield value ?? throwHttpError('文件没有传完，请重试')
  }
}

const headEnd = '\r\n\r\n'

/** Resolves to the first file in the form, or to `undefined` if there is none. */
export async function readUpload({ headers, body }: Request): Promise<Received | undefined> {
  const mark = /boundary="?([^";]+)/i.exec(headers.get('Content-Type') ?? '')?.[1]
  if (!mark || !body) return undefined
  const pieces = splitAtBoundaries(body as unknown as AsyncIterable<Uint8Array>, Buffer.from(`\r\n--${mark}`))
  /** The start of the current part with its headers. `undefined` if the part isn't a file. */
  let head: Buffer | undefined
  for (;;) {
    const { value } = await pieces.next()
    if (!value) return undefined
    if (value === boundary) head = Buffer.alloc(0)
    else if (head) {
      head = Buffer.concat([head, value])
      const end = head.indexOf(headEnd)
      if (end < 0) continue
      const about = head.toString('utf8', 0, end)
      const name = /filename="([^"]*)"/.exec(about)?.[1]
      if (name === undefined) head = undefined
      else {
        const type = /^content-type:\s*(.*)$/im.exec(about)?.[1] ?? ''
        return { name: name.replaceAll('%22', '"'), type, content: upToBoundary(head.subarray(end + headEnd.length), pieces) }
      }
    }
  }
}
