import { strFromU8, type UnzipFileInfo, unzipSync } from 'fflate'

/** One mesh container of a package, as its list names it. */
export interface Entry {
  model: string
  type: string
  /** Addresses of images; the first place stands for "no image". A package whose first entry has the list is textured. */
  textures?: string[]
}

/** One copy of a template element, moved by an offset in millimetres. */
export interface Copy {
  id: number
  offset: [number, number, number]
}

export interface Template {
  /** The element that is copied. */
  id: number
  copies: Copy[]
}

/** Axis grid of a storey, in the names that the package gives it. */
export interface Grid {
  /** Name. */
  n: string
  /** Height of its lines. */
  h: number
  /** Axes: label, start and end. */
  p: { n: string; sx: number; sy: number; ex: number; ey: number }[]
}

export interface PackageList {
  entries: Entry[]
  templates: Template[]
  grids: Grid[]
}

/** Says why a file can't be used. */
export class PackageError extends Error {
  override name = 'PackageError'
}

const MB = 2 ** 20
/** More than any phone can show; a small file that claims to unpack to more is damaged or meant to hurt. */
const LIMIT = 1024 * MB

/** The folder of an address, and the name of its file without extension. */
export function splitAddress(address: string): { folder: string; stem: string } {
  const start = address.lastIndexOf('/') + 1
  const dot = address.lastIndexOf('.')
  return { folder: address.slice(0, start), stem: address.slice(start, dot > start ? dot : undefined) }
}

/** Address of a file that a package names. Such names come from outside and must not lead out of the package's folder. */
export function addressIn(folder: string, name: string): string {
  const { href } = new URL(name, folder)
  if (!href.startsWith(new URL(folder).href)) throw new PackageError(`"${name}" lies outside the package`)
  return href
}

/** Fetches a file of a package whole. No token goes with it. */
export async function fetchFile(address: string, signal?: AbortSignal): Promise<Uint8Array> {
  const answer = await fetch(address, { signal })
  if (!answer.ok) throw new PackageError(`can't be fetched (${answer.status})`)
  if (Number(answer.headers.get('content-length')) > LIMIT) throw new PackageError(`is larger than ${LIMIT / MB} MB`)
  return new Uint8Array(await answer.arrayBuffer())
}

/** Unpacks the named files of an archive. One that is missing is an error. */
export function unpack<Name extends string>(archive: Uint8Array, names: Name[]): Record<Name, Uint8Array> {
  const wanted = ({ name }: UnzipFileInfo): boolean => names.includes(name as Name)
  // Nothing is unpacked before it is known that all of it fits.
  let size = 0
  unzip(archive, file => {
    if (wanted(file)) size += file.originalSize
    return false
  })
  if (size > LIMIT) throw new PackageError(`unpacks to more than ${LIMIT / MB} MB`)
  const files = unzip(archive, wanted)
  for (const name of names) if (!files[name]) throw new PackageError(`lacks "${name}"`)
  return files as Record<Name, Uint8Array>
}

function unzip(archive: Uint8Array, filter: (file: UnzipFileInfo) => boolean): Record<string, Uint8Array> {
  try {
    return unzipSync(archive, { filter })
  } catch (error) {
    throw new PackageError('is not a readable archive', { cause: error })
  }
}

/** Reads what a package holds. Its file is an archive with one list, named like the file. */
export function readList(archive: Uint8Array, stem: string): PackageList {
  const list = readJson(archive, stem)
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

/** Names of the clouds of a point-cloud package. */
export function readCloudList(archive: Uint8Array, stem: string): string[] {
  return items(readJson(archive, stem)).map(cloud => String(cloud.model))
}

type Json = Record<string, unknown>

const items = (value: unknown): Json[] => (Array.isArray(value) ? value : [])

function readJson(archive: Uint8Array, stem: string): Json {
  const name = `${stem}.json`
  const text = strFromU8(unpack(archive, [name])[name] as Uint8Array)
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

/** Numbers may come as text, and with their unit. */
const decimal = (value: unknown): number => Number.parseFloat(String(value))

/** A copy without a place can't be shown and is left out. */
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
