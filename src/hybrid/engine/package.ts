import { strFromU8 } from 'fflate'
import { LIMIT, MB, PackageError, unpack } from './archive'

/** A mesh container in the list of a package. */
export interface Entry {
  model: string
  type: string
  /** URLs of images; the first item stands for "no image". A package is textured if its first entry has this list. */
  textures?: string[]
}

/** An instance of a template element, moved by an offset in millimetres. */
export interface Copy {
  id: number
  offset: [number, number, number]
}

export interface Template {
  /** ID of the template element. */
  id: number
  copies: Copy[]
}

/** The axis grid of a storey, with the property names of the package. */
export interface Grid {
  /** Name */
  n: string
  /** Height of the lines */
  h: number
  /** Axes, each with a label, a start and an end */
  p: { n: string; sx: number; sy: number; ex: number; ey: number }[]
}

export interface PackageList {
  entries: Entry[]
  templates: Template[]
  grids: Grid[]
}

/** Returns the folder of a URL, and the decoded name of its file. */
export function splitAddress(address: string): { folder: string; file: string } {
  const start = address.lastIndexOf('/') + 1
  return { folder: address.slice(0, start), file: decodePath(address.slice(start)) }
}

/** Decodes the path of a URL. Some exporters don't encode paths: returns a path with a plain "%" unchanged. */
export function decodePath(path: string): string {
  try {
    return decodeURIComponent(path)
  } catch {
    return path
  }
}

/**
 * Returns the URL of a file that a package refers to by its path. Throws if the file is outside the package's folder, since package
 * contents aren't trusted.
 */
export function addressIn(folder: string, path: string): string {
  // All other characters that a URL can't contain are encoded by the parser.
  const { href } = new URL(path.replaceAll(/[%?#]/g, encodeURIComponent), folder)
  if (!href.startsWith(new URL(folder).href)) throw new PackageError(`"${path}" lies outside the package`)
  return href
}

/** Milliseconds without data after which the connection counts as lost. Some browsers would wait forever. */
const STALL = 30_000
/** Delays before further attempts, in milliseconds. Otherwise, a short loss of the connection would end a download of minutes. */
const DELAYS = [1000, 3000]

/** Fetches a file of a package, without the user's token. Retries if the connection is lost. */
export async function fetchFile(address: string, signal?: AbortSignal): Promise<Uint8Array<ArrayBuffer>> {
  for (const delay of DELAYS) {
    try {
      return await fetchOnce(address, signal)
    } catch (error) {
      if (error instanceof PackageError || signal?.aborted) throw error
      await new Promise(done => setTimeout(done, delay))
    }
  }
  return fetchOnce(address, signal)
}

async function fetchOnce(address: string, signal?: AbortSignal): Promise<Uint8Array<ArrayBuffer>> {
  signal?.throwIfAborted()
  const stalled = new AbortController()
  signal?.addEventListener('abort', () => stalled.abort())
  let timer: ReturnType<typeof setTimeout> | undefined
  const wait = (): void => {
    clearTimeout(timer)
    timer = setTimeout(() => stalled.abort(), STALL)
  }
  wait()
  try {
    const answer = await fetch(address, { signal: stalled.signal })
    if (!answer.ok) throw new PackageError(`can't be fetched (${answer.status})`)
    if (Number(answer.headers.get('content-length')) > LIMIT) throw new PackageError(`is larger than ${LIMIT / MB} MB`)
    const watch = new TransformStream<Uint8Array<ArrayBuffer>, Uint8Array<ArrayBuffer>>({
      transform(chunk, to) {
        wait()
        to.enqueue(chunk)
      }
    })
    return new Uint8Array(await new Response(answer.body?.pipeThrough(watch)).arrayBuffer())
  } finally {
    clearTimeout(timer)
  }
}

/** Reads the list of a package. It is the only file in the archive, and named like it. */
export async function readList(archive: Uint8Array, stem: string): Promise<PackageList> {
  const list = await readJson(archive, stem)
  const entries = items(list.model).map(readEntry)
  if (!entries.length) throw new PackageError('lists no meshes')
  const gltf = entries[0]?.type === 'zb'
  if (!gltf && !Array.isArray(list.instance)) throw new PackageError('has no list of copies')
  return {
    entries,
    templates: gltf ? [] : items(list.instance).map(readTemplate),
    grids: gltf ? [] : items(list.grid).map(readGrid)
  }
}

/** Returns the names of the clouds in a point-cloud package. */
export async function readCloudList(archive: Uint8Array, stem: string): Promise<string[]> {
  return items(await readJson(archive, stem)).map(cloud => String(cloud.model))
}

type Json = Record<string, unknown>

/** Returns the objects in a list. Exporters may leave `null` in place of an item. */
const items = (value: unknown): Json[] => (Array.isArray(value) ? value.filter(item => item && typeof item === 'object') : [])

async function readJson(archive: Uint8Array, stem: string): Promise<Json> {
  const name = `${stem}.json`
  const text = strFromU8((await unpack(archive, [name]))[name] as Uint8Array)
  try {
    const json: unknown = JSON.parse(text)
    if (json && typeof json === 'object') return json as Json
  } catch {}
  throw new PackageError('has no readable list')
}

const readEntry = ({ model, type, textures }: Json): Entry => ({
  model: String(model),
  type: String(type ?? ''),
  ...(textures ? { textures: (Array.isArray(textures) ? textures : []).map(String) } : {})
})

/** Parses a number that may be a string with a unit. */
const decimal = (value: unknown): number => Number.parseFloat(String(value))

/** Instances without a valid offset can't be displayed and are omitted. */
const readTemplate = ({ MainId, Ids }: Json): Template => ({
  id: decimal(MainId),
  copies: items(Ids)
    .map(({ Id, OffsetX, OffsetY, OffsetZ }): Copy => ({ id: decimal(Id), offset: [decimal(OffsetX), decimal(OffsetY), decimal(OffsetZ)] }))
    .filter(({ id, offset }) => [id, ...offset].every(Number.isFinite))
})

const readGrid = ({ n, h, p }: Json): Grid => ({
  n: String(n),
  h: decimal(h),
  p: items(p).map(({ n, sx, sy, ex, ey }) => ({ n: String(n), sx: decimal(sx), sy: decimal(sy), ex: decimal(ex), ey: decimal(ey) }))
})
