/** Stored files: where the server keeps them, their kinds and their sizes. */
import type { FileRecord } from '@/entities/file'
import { parseList } from '@/entities/json'
import { baseUrl } from '@/store/keys'

/** Returns the URL of a stored file. */
export const setFileUrl = (FileID: string): string => `${baseUrl.value}/api/File/${encodeURIComponent(FileID)}`
export const setAvatarUrl = (UserID: string): string => `${baseUrl.value}/api/User/${encodeURIComponent(UserID)}/GetAvatar`
export const setMenuIcon = (ModuleKey: string): string => `${baseUrl.value}/fonts/font_mobile/ico/${encodeURIComponent(ModuleKey)}.png`
/** Returns the URL of a menu entry's icon. All dashboards belong to one module, so the app has an icon for each. */
export function menuIconOf({ ModuleKey = '', Url = '' }: { ModuleKey?: string; Url?: string }): string {
  const board = /\/ConfigCenter\/.*"Name":"(\w+)"/.exec(Url)?.[1]
  return board ? `/static/boards/${board}.png` : setMenuIcon(ModuleKey)
}

/** Suffixes of pictures. */
export const imgExt = ['jpeg', 'png', 'jpg', 'bmp', 'gif', 'ico', 'tif', 'tiff']
/** Suffixes of text documents. */
export const docExt = ['doc', 'docx', 'dot']
/** Suffixes of spreadsheets. */
export const xlsExt = ['xls', 'xlsx']
/** Suffixes of presentations. */
export const pptExt = ['ppt', 'pptx']
/** Suffixes of PDF files. */
export const pdfExt = ['pdf']
/** Suffixes of plain text files. */
export const txtExt = ['txt', 'html', 'log']
/** Suffixes of archives. */
export const zipExt = ['zip', 'rar', 'ace']
/** Suffixes of videos. */
export const video = ['mp4', 'rm', 'avi', 'rmvb', 'swf', 'fla', 'mov']
/** Suffixes of audio files. */
export const Voice = ['mp3', 'aac', 'mp2', 'mid', 'opus', 'flac', 'webm', 'weba', 'wav', 'ogg', 'amr', 'm4a']
/** Suffixes of drawings. */
export const DrawingExt = ['dwg', 'dwt']

const icons: [extensions: string[], icon: string][] = [
  [xlsExt, 'XLS.png'],
  [docExt, 'doc.png'],
  [pptExt, 'ppt1.png'],
  [txtExt, 'Txt.png'],
  [pdfExt, 'PDF.png'],
  [video, 'mp4.png'],
  [zipExt, 'ZIP.png'],
  [imgExt, 'pic.png'],
  [Voice, 'mp3.png'],
  [DrawingExt, 'dwg.png']
]

/** Returns the file name of the icon for a kind of file, under `static/common/fileTypeBig/`; "pic.png" for pictures. */
export function AlIconPic(suffix: string | null | undefined): string | undefined {
  if (!suffix) return
  const extension = suffix.replace('.', '').toLowerCase()
  return icons.find(([extensions]) => extensions.includes(extension))?.[1] ?? 'RuvazAvevu.png'
}

const sizes = ['B', 'KB', 'MB', 'GB']

/** Formats a size in bytes: "1.50KB". A value over 102.4 is shown in the next larger unit. */
export function conver(bytes: number): string {
  let size = bytes
  let unit = 0
  while (size >= 102.4 && unit < sizes.length - 1) {
    size /= 1024
    unit++
  }
  return size.toFixed(2).replace('.00', '') + sizes[unit]
}

/** A stored file with its URL and icon. */
interface ShownFile extends FileRecord {
  imgurl?: string
  url: string
}

/** Returns the files of a record's `AnnexFile`. */
export const filePhotoList = (annex: unknown): ShownFile[] =>
  parseList<FileRecord>(annex).map(file => ({ ...file, imgurl: AlIconPic(file.Suffix), url: setFileUrl(file.FileID) }))
