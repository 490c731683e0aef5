/**
 * Downloads files of the server and opens them in the phone's own applications. Downloads are cached until the phone needs the
 * space, so that they also open offline.
 */
import { FileTransfer } from '@capacitor/file-transfer'
import { Directory, Filesystem } from '@capacitor/filesystem'
import { FileOpener } from '@capacitor-community/file-opener'
import { isNative } from './native'

export interface ServerFile {
  url: string
  id: string
  /** With the dot: ".pdf". */
  suffix?: string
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
  const { uri } = await Filesystem.writeFile({ path: file.name, directory, data: await toBase64(file) })
  await openOnPhone(uri)
}

/** Returns the content as base64, which the native file system expects. */
const toBase64 = (file: Blob): Promise<string> =>
  new Promise((done, fail) => {
    const reader = new FileReader()
    reader.onload = () => done(String(reader.result).replace(/^.*,/, ''))
    reader.onerror = () => fail(reader.error)
    reader.readAsDataURL(file)
  })

const openOnPhone = (filePath: string): Promise<void> =>
  FileOpener.open({ filePath }).catch(() => {
    throw new FileError('打开失败！')
  })

const missing = () => new FileError('文件不存在或已被删除')
const failed = () => new FileError('下载失败！')

const directory = Directory.Cache
const uriOf = async (path: string) => (await Filesystem.getUri({ directory, path })).uri

/** Returns the name of the cached file. A name from the server could lead out of the folder. */
function cacheName({ id, suffix = '' }: ServerFile): string {
  const [safeSuffix = ''] = /^\.\w{1,10}$/.exec(suffix) ?? []
  return id.replaceAll(/[^\w-]/g, '') + safeSuffix
}

async function cacheFile(file: ServerFile, onProgress: (share: number) => void): Promise<string> {
  const path = cacheName(file)
  const isThere = await Filesystem.stat({ directory, path }).then(
    () => true,
    () => false
  )
  if (!isThere) await download(file, path, onProgress)
  return uriOf(path)
}

/** Downloads to a temporary name first, so that an incomplete file never counts as cached. */
async function download({ url }: ServerFile, path: string, onProgress: (share: number) => void): Promise<void> {
  const part = `${path}.part`
  const progress = await FileTransfer.addListener('progress', at => {
    if (at.url === url && at.lengthComputable) onProgress(at.bytes / at.contentLength)
  })
  try {
    await FileTransfer.downloadFile({ url, path: await uriOf(part), progress: true })
    await Filesystem.rename({ from: part, to: path, directory, toDirectory: directory })
  } catch (error) {
    throw (error as { data?: { httpStatus?: number } }).data?.httpStatus === 404 ? missing() : failed()
  } finally {
    void progress.remove()
  }
}

/** Browsers show the types that they know, and save the others. */
async function openInBrowser({ url }: ServerFile): Promise<void> {
  const answer = await fetch(url, { method: 'HEAD' }).catch(() => {
    throw failed()
  })
  if (answer.status === 404) throw missing()
  const link = document.createElement('a')
  Object.assign(link, { href: url, target: '_blank', rel: 'noopener' }).click()
}
