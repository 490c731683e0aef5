/**
 * Files of the server on the phone: fetched once, and opened by the application that the phone has for them.
 * A copy stays until the phone needs the room, so that it opens in a cellar too.
 */
import { FileTransfer } from '@capacitor/file-transfer'
import { Directory, Filesystem } from '@capacitor/filesystem'
import { FileOpener } from '@capacitor-community/file-opener'
import { isNative } from './native'

export interface ServerFile {
  url: string
  id: string
  /** With its dot: ".pdf". */
  suffix?: string
}

/** The reason why a file couldn't be opened, in words for the user. */
export class FileError extends Error {}

/** Fetches a file, which tells its progress from 0 to 1, and opens it. Rejects with a `FileError`. */
export async function openFile(file: ServerFile, onProgress: (share: number) => void = () => {}): Promise<void> {
  if (!isNative) return openInBrowser(file)
  await openOnPhone(await copyOf(file, onProgress))
}

/** Hands a file that was made here to the user: a phone shows it in an application that can keep or send it. */
export async function saveFile(file: File): Promise<void> {
  if (!isNative) {
    const url = URL.createObjectURL(file)
    Object.assign(document.createElement('a'), { href: url, download: file.name }).click()
    setTimeout(() => URL.revokeObjectURL(url), 60_000)
    return
  }
  const { uri } = await Filesystem.writeFile({ path: file.name, directory, data: await textOf(file) })
  await openOnPhone(uri)
}

/** A file's bytes as the phone's side takes them. */
const textOf = (file: Blob): Promise<string> =>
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

/** The copy's own name: one from the server could lead out of the folder. */
function copyName({ id, suffix = '' }: ServerFile): string {
  const [safeSuffix = ''] = /^\.\w{1,10}$/.exec(suffix) ?? []
  return id.replaceAll(/[^\w-]/g, '') + safeSuffix
}

async function copyOf(file: ServerFile, onProgress: (share: number) => void): Promise<string> {
  const path = copyName(file)
  const isThere = await Filesystem.stat({ directory, path }).then(
    () => true,
    () => false
  )
  if (!isThere) await download(file, path, onProgress)
  return uriOf(path)
}

/** Under a name of its own until it is whole: half a file would count as the copy. */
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

/** A browser shows what it can, and saves the rest under its own name. */
async function openInBrowser({ url }: ServerFile): Promise<void> {
  const answer = await fetch(url, { method: 'HEAD' }).catch(() => {
    throw failed()
  })
  if (answer.status === 404) throw missing()
  const link = document.createElement('a')
  Object.assign(link, { href: url, target: '_blank', rel: 'noopener' }).click()
}
