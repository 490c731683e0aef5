/** Stored files: their records in the database, their contents in a folder beside it. */
import { createHash } from 'node:crypto'
import { existsSync, mkdirSync } from 'node:fs'
import { rename, writeFile } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import sharp from 'sharp'
import { now } from './clock'
import { dataFile } from './database'
import { personText, type User } from './people'
import { refuse } from './refusal'
import { newID, type Row, table } from './rows'

interface FileRecord extends Row {
  FileID: string
  fileName: string
  /** Without its suffix. */
  FileName: string
  /** With its dot. */
  Suffix: string
  ContentType: string
  /** In bytes. */
  Length: number
  MD5Code: string
  CreatedTime: string
  CreatedUserInfo: string
}
export type StoredFile = Omit<FileRecord, 'ID'>

const files = table<FileRecord>('File')

export const folder = join(dirname(dataFile), 'files')
mkdirSync(folder, { recursive: true })
const pathOf = (id: string): string => join(folder, id)

export const fileOf = (id: string): StoredFile => files.find(id.toLowerCase()) ?? refuse('文件不存在', 404)

export async function storeFile(user: User, fileName: string, ContentType: string, bytes: Uint8Array): Promise<StoredFile> {
  const FileID = newID()
  const dot = fileName.lastIndexOf('.')
  const end = dot > 0 ? dot : fileName.length
  const record = {
    fileName,
    FileID,
    MD5Code: createHash('md5').update(bytes).digest('hex'),
    FileName: fileName.slice(0, end),
    ContentType,
    Suffix: fileName.slice(end),
    Length: bytes.length,
    CreatedTime: now(),
    CreatedUserInfo: personText(user)
  }
  await writeFile(pathOf(FileID), bytes)
  files.insert('', { ID: FileID, ...record })
  return record
}

/** The name in the folder of a picture's copy that fits the size; made once. */
export async function fitted(id: string, width?: number, height?: number, cut?: boolean): Promise<string> {
  const name = [id, width, height, cut && 'cut'].filter(Boolean).join('-')
  if (!existsSync(pathOf(name))) {
    const size = { width, height, fit: cut && width && height ? 'cover' : 'inside', withoutEnlargement: true } as const
    // Whoever asks meanwhile must not get half a picture.
    const draft = pathOf(newID())
    await sharp(pathOf(id)).rotate().resize(size).webp().toFile(draft)
    await rename(draft, pathOf(name))
  }
  return name
}

/** The share of its photo that a stamp may take: over the corner, or below, where it hides nothing. */
const stampSizes = { over: { width: 0.5, height: 0.5 }, below: { width: 1, height: 0.4 } }
export type StampPlace = keyof typeof stampSizes

/** A copy of the photo that carries the stamp. */
export async function stamped(user: User, photo: string, stamp: string, place: StampPlace): Promise<StoredFile> {
  const { FileName } = fileOf(photo)
  const ground = await sharp(pathOf(photo)).rotate().toBuffer({ resolveWithObject: true })
  const { width, height } = ground.info
  const share = stampSizes[place]
  const panel = await sharp(pathOf(fileOf(stamp).FileID))
    .resize({ width: Math.round(width * share.width), height: Math.round(height * share.height), fit: 'inside' })
    .toBuffer({ resolveWithObject: true })
  const added = place === 'below' ? panel.info.height : 0
  const bytes = await sharp(ground.data)
    .extend({ bottom: added, background: 'white' })
    .composite([{ input: panel.data, left: 0, top: height + added - panel.info.height }])
    .jpeg({ quality: 85 })
    .toBuffer()
  return storeFile(user, `${FileName}.jpg`, 'image/jpeg', bytes)
}
