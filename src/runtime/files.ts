/**
 * Downloads files of the server and opens them in the phone's own applications. Downloads are cached until the phone needs the
 * space, so that they also open offline.
 */
import { FileTransfer } from '@capacitor/file-transfer'
import { Directory, Filesystem } from '@capacitor/filesystem'
import { FileOpener } from '@capacitor-community/file-opener'
import { isNative, platform } from './native'

export interface ServerFile {
  url: string
  id: string
  /** Includes the suffix. Other applications show it. */
  name: string
}

/** Its message tells the user why a file couldn't be opened. */
export class FileError extends Error {}

/** Downloads a file, unless it is cached, and opens it. Reports the progress from 0 to 1. Rejects with a `FileError`. */
export async function openFile(file: ServerFile, onProgress: (share: number) => void = () => {}): Promise<void> {
  if (!isNative) return openInBrowser(file)
  await openOnPhone(await cacheFile(file, onProgress))
}

/** Saves a file that the app has created. A phone opens it in an application that can store or send it. */
export async function saveFile(file: File): Promise<void> {
  if (!isNative) {
    const url = URL.createObjectURL(file)
    Object.assign(document.createElement('a'), { href: url, download: file.name }).click()
    setTimeout(() => URL.revokeObjectURL(url), 60_000)
    return
  }
  await openOnPhone(await writeToCache(safeName(file.name), file))
}

const directory = Directory.Cache
const uriOf = async (path: string) => (await Filesystem.getUri({ directory, path })).uri

/** Returns the content as base64, which the native file system expects. */
const toBase64 = (file: Blob): Promise<string> =>
  new Promise((done, fail) => {
    const reader = new FileReader()
    reader.onload = () => done(String(reader.result).replace(/^.*,/, ''))
    reader.onerror = () => fail(reader.error)
    reader.readAsDataURL(file)
  })

/** Writes a file to the phone's cache, and returns its URI. Sent as a single text, a large file would use up the phone's memory. */
export async function writeToCache(path: string, file: Blob): Promise<string> {
  const size = 3_000_000
  await Filesystem.writeFile({ path, directory, data: await toBase64(file.slice(0, size)) })
  for (let start = size; start < file.size; start += size)
    await Filesystem.appendFile({ path, directory, data: await toBase64(file.slice(start, start + size)) })
  return uriOf(path)
}
export const removeFromCache = (path: string): Promise<void> => Filesystem.deleteFile({ path, directory })

/** Deletes the downloads, and the copies of files whose upload has ended with the app. */
export async function clearDownloads(): Promise<void> {
  if (!isNative) return
  const { files } = await Filesystem.readdir({ directory, path: '' })
  const own = files.filter(({ name }) => /^(file|upload)-/.test(name))
  await Promise.all(
    own.map(({ name, type }) =>
      type === 'directory' ? Filesystem.rmdir({ directory, path: name, recursive: true }) : removeFromCache(name)
    )
  )
}

const types: Record<string, string> = {
  pdf: 'application/pdf',
  txt: 'text/plain',
  doc: 'application/msword',
  docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  xls: 'application/vnd.ms-excel',
  xlsx: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  ppt: 'application/vnd.ms-powerpoint',
  pptx: 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  png: 'image/png',
  gif: 'image/gif',
  bmp: 'image/bmp',
  webp: 'image/webp',
  heic: 'image/heic',
  mp3: 'audio/mpeg',
  m4a: 'audio/mp4',
  wav: 'audio/wav',
  mp4: 'video/mp4',
  m4v: 'video/mp4',
  mov: 'video/quicktime'
}
/** Returns the type of a file by the suffix of its name, if it is a common one. */
export const typeOf = (name: string): string | undefined => types[name.split('.').at(-1)?.toLowerCase() ?? '']

async function openOnPhone(filePath: string): Promise<void> {
  // Android recognises a type by the suffix, but only if the whole name is ASCII. For other types, it offers all applications.
  const contentType = platform === 'android' ? (typeOf(filePath) ?? '*/*') : undefined
  try {
    // iPhones can't display drawings and some other files themselves: the user chooses an application.
    await FileOpener.open({ filePath, contentType }).catch(error => {
      if (platform !== 'ios') throw error
      return FileOpener.open({ filePath, openWithDefault: false })
    })
  } catch {
    throw new FileError('打开失败！')
  }
}

const missing = () => new FileError('文件不存在或已被删除')
const failed = () => new FileError('下载失败！')

/** Returns the message for a transfer that failed because of the phone's storage. Up to Android 10, the app needs permission to use it. */
export function storageRefusal(error: unknown): string | undefined {
  const { code, message = '' } = error as { code?: string; message?: string }
  if (code === 'OS-PLUG-FLTR-0006') return '请在系统设置中允许本应用使用存储空间'
  // The text of the camera plugin, or the system's own in the language of the phone
  return /create photo on disk|ENOSPC|out of space|空间不足/.test(message) ? '手机存储空间不足' : undefined
}

/** Returns a file name that can't lead out of its folder, and isn't too long for the phone. */
function safeName(name: string): string {
  const [suffix = ''] = /\.\w{1,10}$/.exec(name) ?? []
  const stem = name.slice(0, name.length - suffix.length).replaceAll(/[\\/:*?"<>|%#\p{C}]|^\./gu, '_')
  return [...stem].slice(0, 60).join('') + suffix
}

async function cacheFile(file: ServerFile, onProgress: (share: number) => void): Promise<string> {
  const folder = `file-${file.id.replaceAll(/[^\w-]/g, '')}`
  const path = `${folder}/${safeName(file.name)}`
  const isThere = await Filesystem.stat({ directory, path }).then(
    () => true,
    () => false
  )
  if (!isThere) await download(file.url, folder, path, onProgress)
  return uriOf(path)
}

/** Downloads to a temporary name first, so that an incomplete file never counts as cached. */
async function download(url: string, folder: string, path: string, onProgress: (share: number) => void): Promise<void> {
  const part = `${folder}.part`
  const progress = await FileTransfer.addListener('progress', at => {
    if (at.url === url && at.lengthComputable) onProgress(at.bytes / at.contentLength)
  })
  try {
    await FileTransfer.downloadFile({ url, path: await uriOf(part), progress: true })
    // Rejects if the folder exists: the file may have had another name.
    await Filesystem.mkdir({ directory, path: folder }).catch(() => undefined)
    await Filesystem.rename({ from: part, to: path, directory, toDirectory: directory })
  } catch (error) {
    const refusal = storageRefusal(error)
    if (refusal) throw new FileError(refusal)
    throw (error as { data?: { httpStatus?: number } }).data?.httpStatus === 404 ? missing() : failed()
  } finally {
    void progress.remove()
  }
}

/** Browsers show the types that they know, and save the others under the name that the user sees, or the stored one if `name` is empty. */
async function openInBrowser({ url, name }: ServerFile): Promise<void> {
  const answer = await fetch(url, { method: 'HEAD' }).catch(() => {
    throw failed()
  })
  if (answer.status === 404) throw missing()
  const named = new URL(url, location.href)
  if (name) named.searchParams.set('filename', name)
  const link = document.createElement('a')
  Object.assign(link, { href: named.href, target: '_blank', rel: 'noopener' }).click()
}
