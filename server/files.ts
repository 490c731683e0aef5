/** Stores uploaded files: a record in the database, and the content in a folder next to it. */
import { createHash } from 'node:crypto'
import { createWriteStream, existsSync } from 'node:fs'
import { rename, rm } from 'node:fs/promises'
import { join } from 'node:path'
import { pipeline } from 'node:stream/promises'
import sharp from 'sharp'
import { now } from './clock'
import { filesFolder } from './dataFile'
import { throwHttpError } from './httpError'
import { personText, type User } from './people'
import { newID, type Row, table } from './rows'

interface FileRecord extends Row {
  FileID: string
  fileName: string
  /** Without the suffix. */
  FileName: string
  /** With the dot. */
  Suffix: string
  ContentType: string
  /** In bytes. */
  Length: number
  MD5Code: string
  CreatedTime: string
  CreatedUserInfo: string
}
export type StoredFile = Omit<FileRecord, 'ID'>

export const storedFiles = table<FileRecord>('File')

const pathOf = (id: string): string => join(filesFolder, id)

/** Finds a file by its ID. Users can store any value as one. */
export const fileOf = (id: unknown): StoredFile => storedFiles.find(String(id).toLowerCase()) ?? throwHttpError('文件不存在', 404)

type Content = Iterable<Uint8Array> | AsyncIterable<Uint8Array>

/** Writes a stream to the disk. Returns its length and its MD5 hash. */
async function write(path: string, content: Content): Promise<Pick<FileRecord, 'Length' | 'MD5Code'>> {
  const digest = createHash('md5')
  let Length = 0
  async function* measured() {
    for await (const piece of content) {
      digest.update(piece)
      Length += piece.length
      yield piece
    }
  }
  await pipeline(measured, createWriteStream(path))
  return { Length, MD5Code: digest.digest('hex') }
}

/** Accepts only a single content type. If there are several, browsers use the last one, so a "picture" could be a web page. */
const typeOf = (said: string): string =>
  /^\s*([\w.+-]+\/[\w.+-]+)\s*(;[^,]*)?$/.exec(said)?.[1]?.toLowerCase() ?? 'application/octet-stream'

export async function storeFile(user: User, fileName: string, type: string, content: Content): Promise<StoredFile> {
  const FileID = newID()
  const dot = fileName.lastIndexOf('.')
  const end = dot > 0 ? dot : fileName.length
  try {
    const record = {
      fileName,
      FileID,
      ...(await write(pathOf(FileID), content)),
      FileName: fileName.slice(0, end),
      ContentType: typeOf(type),
      Suffix: fileName.slice(end),
      CreatedTime: now(),
      CreatedUserInfo: personText(user)
    }
    storedFiles.insert('', { ID: FileID, ...record })
    return record
  } catch (error) {
    await rm(pathOf(FileID), { force: true })
    throw error
  }
}

let last: Promise<unknown> = Promise.resolve()
/** Queues the processing of images, because each one uses all CPU cores, and would delay other requests. */
function runSequentially<T>(work: () => Promise<T>): Promise<T> {
  const done = last.then(work)
  last = done.catch(() => {})
  return done
}

// A drawing of a few bytes can take minutes to render, and is recognised by its content, even if it is named "photo.png".
sharp.block({ operation: ['VipsForeignLoadSvg'] })

/** More pixels than phone cameras have. A small file can contain an image that would fill the memory. */
const largest = { limitInputPixels: 250_000_000 }

/** Returns the file name of a scaled copy, which is created at the first request. */
export async function createScaledCopy(id: string, { width, height }: { width?: number; height?: number }, cut: boolean): Promise<string> {
  const name = [id, width, height, cut && 'cut'].filter(Boolean).join('-')
  const isMade = () => existsSync(pathOf(name))
  async function make() {
    if (isMade()) return
    const size = { width, height, fit: cut && width && height ? 'cover' : 'inside', withoutEnlargement: true } as const
    // A temporary name, so that another request doesn't get an incomplete image.
    const draft = pathOf(newID())
    await sharp(pathOf(id), largest).rotate().resize(size).webp().toFile(draft)
    await rename(draft, pathOf(name))
  }
  if (!isMade()) await runSequentially(make)
  return name
}

/** The maximum size of a watermark as a share of its photo: over a corner, or below the photo. */
const stampSizes = { over: { width: 0.5, height: 0.5 }, below: { width: 1, height: 0.4 } }
export type StampPlace = keyof typeof stampSizes

async function withStamp(photo: string, stamp: string, place: StampPlace): Promise<Buffer> {
  const ground = await sharp(pathOf(photo), largest).rotate().toBuffer({ resolveWithObject: true })
  const { width, height } = ground.info
  const share = stampSizes[place]
  const panel = await sharp(pathOf(stamp), largest)
    .resize({ width: Math.round(width * share.width), height: Math.round(height * share.height), fit: 'inside' })
    .toBuffer({ resolveWithObject: true })
  const added = place === 'below' ? panel.info.height : 0
  return sharp(ground.data)
    .extend({ bottom: added, background: 'white' })
    .composite([{ input: panel.data, left: 0, top: height + added - panel.info.height }])
    .jpeg({ quality: 85 })
    .toBuffer()
}

/** Stores a copy of a photo with a watermark. */
export async function createStampedCopy(user: User, photo: string, stamp: string, place: StampPlace): Promise<StoredFile> {
  const [{ FileID, FileName }, mark] = [fileOf(photo), fileOf(stamp)]
  const bytes = await runSequentially(() => withStamp(FileID, mark.FileID, place)).catch(() => throwHttpError('照片无法识别，不能添加水印'))
  return storeFile(user, `${FileName}.jpg`, 'image/jpeg', [bytes])
}
