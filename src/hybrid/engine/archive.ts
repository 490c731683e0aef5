import { inflateSync } from 'fflate'

/** Thrown if a package can't be used. The message gives the reason. */
export class PackageError extends Error {
  override name = 'PackageError'
}

export const MB = 2 ** 20
/** More than any phone can display. A small file with a larger unpacked size is damaged or malicious. */
export const LIMIT = 1024 * MB

interface Packed {
  method: number
  bytes: Uint8Array
  /** The unpacked size that the archive claims. */
  size: number
}

/** Unpacks the named files of a zip archive. Rejects if one is missing. */
export async function unpack<Name extends string>(archive: Uint8Array, names: Name[]): Promise<Record<Name, Uint8Array<ArrayBuffer>>> {
  try {
    const packed = listFiles(archive)
    for (const name of names) if (!packed.has(name)) throw new PackageError(`lacks "${name}"`)
    const files = names.map(name => packed.get(name) as Packed)
    // Check the total size before unpacking anything.
    if (files.reduce((sum, { size }) => sum + size, 0) > LIMIT) throw new PackageError(`unpacks to more than ${LIMIT / MB} MB`)
    const unpacked = await Promise.all(files.map(inflate))
    return Object.fromEntries(names.map((name, n) => [name, unpacked[n]])) as Record<Name, Uint8Array<ArrayBuffer>>
  } catch (error) {
    throw error instanceof PackageError ? error : new PackageError('is not a readable archive', { cause: error })
  }
}

/** Some packers for Chinese systems don't write names in UTF-8. Short names can be valid in both encodings. */
const encodings = [new TextDecoder(), new TextDecoder('gb18030')]

/** In an archive, a value that is in its zip64 fields instead, which some packers always write. */
const ELSEWHERE = 0xffffffff

/** Reads the directory at the end of an archive, with every name that a file may have. Throws a `RangeError` if there is none. */
function listFiles(archive: Uint8Array): Map<string, Packed> {
  const view = new DataView(archive.buffer, archive.byteOffset, archive.length)
  const short = (at: number): number => view.getUint16(at, true)
  const long = (at: number): number => view.getUint32(at, true)
  const huge = (at: number): number => Number(view.getBigUint64(at, true))

  /** Returns the position of the zip64 values among an entry's extra fields. */
  function findHuge(at: number): number {
    while (short(at) !== 1) at += 4 + short(at + 2)
    return at + 4
  }

  let end = archive.length - 22
  while (long(end) !== 0x06054b50) end--
  const files = new Map<string, Packed>()
  let at = long(end + 16)
  if (at === ELSEWHERE) at = huge(huge(end - 12) + 48)
  while (long(at) === 0x02014b50) {
    const extra = at + 46 + short(at + 28)
    const name = archive.subarray(at + 46, extra)
    // The zip64 fields contain only the values that are missing here, in this order.
    let missing = 0
    const [size = 0, length = 0, header = 0] = [24, 20, 42].map(field => {
      const value = long(at + field)
      return value === ELSEWHERE ? huge(findHuge(extra) + 8 * missing++) : value
    })
    const start = header + 30 + short(header + 26) + short(header + 28)
    const packed = { method: short(at + 10), size, bytes: archive.subarray(start, start + length) }
    for (const encoding of encodings) files.set(encoding.decode(name), packed)
    at = extra + short(at + 30) + short(at + 32)
  }
  return files
}

/** Whether the browser can unpack files itself, which takes half the time. Some supported browsers can't yet. */
const hasStreams = (() => {
  try {
    return Boolean(new DecompressionStream('deflate-raw'))
  } catch {
    return false
  }
})()

async function inflate({ method, bytes, size }: Packed): Promise<Uint8Array<ArrayBuffer>> {
  if (method === 0) return bytes.slice()
  if (method !== 8) throw new PackageError(`is packed with an unknown method (${method})`)
  const unpacked = new Uint8Array(size)
  let length = 0
  if (hasStreams) {
    // Unlike a Blob, a Response isn't copied to another process.
    const packed = new Response(bytes as Uint8Array<ArrayBuffer>).body as ReadableStream<Uint8Array<ArrayBuffer>>
    const chunks = packed.pipeThrough(new DecompressionStream('deflate-raw')).getReader()
    // More than the claimed size doesn't fit, and throws.
    for (let chunk = await chunks.read(); chunk.value; chunk = await chunks.read()) {
      unpacked.set(chunk.value, length)
      length += chunk.value.length
    }
  } else length = inflateSync(bytes, { out: unpacked }).length
  if (length !== size) throw new PackageError('has a file that is cut off')
  return unpacked
}
