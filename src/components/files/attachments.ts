/** Converts, opens and downloads the attachments of records. */
import { shallowReactive } from 'vue'
import { AlIconPic, conver, setFileUrl } from '@/common/files'
import { dateTime } from '@/entities/codecs'
import type { FileRecord } from '@/entities/file'
import { parseList } from '@/entities/json'
import { showMessage } from '@/runtime/dialogs'
import { FileError, openFile } from '@/runtime/files'
import { openPage } from '@/runtime/stack'
import { handed, handOver } from '@/store/handed'

/** A stored file, or a record that contains one and has its own time. */
export type Entry = Partial<FileRecord> & { AnnexFile?: FileRecord }

export interface Attachment {
  id: string
  /** Includes the suffix. */
  name: string
  suffix: string
  kind: 'picture' | 'video' | 'sound' | 'other'
  /** Name of an image in static/common/fileTypeBig/ */
  icon: string
  url: string
  time?: string
  /** In bytes. */
  size?: number | null
}

const kinds: Record<string, Attachment['kind']> = { 'pic.png': 'picture', 'mp4.png': 'video', 'mp3.png': 'sound' }
const unknownIcon = 'RuvazAvevu.png'

/** The suffix decides. The content type helps with newer formats, and with ".webm", which may be a video or a sound. */
function kindOf(icon: string, type: string): Attachment['kind'] {
  if (icon === 'mp3.png' && type.startsWith('video/')) return 'video'
  if (icon !== unknownIcon) return kinds[icon] ?? 'other'
  if (/^image\/(webp|avif)$/.test(type)) return 'picture'
  return type.startsWith('video/') ? 'video' : type.startsWith('audio/') ? 'sound' : 'other'
}

export function toAttachment(entry: Entry): Attachment {
  const { FileID = '', FileName, Suffix, Length, ContentType } = entry.AnnexFile ?? entry
  const name = FileName ?? ''
  const suffix = Suffix ?? ''
  const icon = AlIconPic(suffix) ?? unknownIcon
  return {
    id: FileID,
    name: name.toLowerCase().endsWith(suffix.toLowerCase()) ? name : name + suffix,
    suffix,
    kind: kindOf(icon, ContentType ?? ''),
    icon,
    url: setFileUrl(FileID),
    time: entry.CreatedTime,
    size: Length
  }
}

/** Whether a file is looked at in a viewer of its own. */
export const isMedia = ({ kind }: Attachment): boolean => kind === 'picture' || kind === 'video'

export const toAttachments = (list: unknown): Attachment[] => parseList<Entry>(list).map(toAttachment)

/** The progress of each pending download, by file ID. All places that show the file share one download. */
export const fetching = shallowReactive(new Map<string, number>())

/** The line under a file's name: its time and size, or the progress of its download. */
export function noteOf(id: string | undefined, time: unknown, size: number | null | undefined): string {
  const share = fetching.get(id ?? '')
  if (share !== undefined) return `下载中 ${Math.round(share * 100)}%`
  return [dateTime.read(time), conver(size)].filter(Boolean).join('\u2002')
}

/** Downloads a file and opens it in another application. */
export async function download(file: Attachment): Promise<void> {
  if (fetching.has(file.id)) return
  fetching.set(file.id, 0)
  try {
    await openFile(file, share => fetching.set(file.id, share))
  } catch (error) {
    if (!(error instanceof FileError)) throw error
    showMessage({ text: error.message })
  } finally {
    fetching.delete(file.id)
  }
}

/** The URL of a file as it was uploaded. */
const original = ({ url, kind }: Attachment) => (kind === 'picture' ? `${url}?isArt=true` : url)

/** Opens a picture in the viewer, with the others of its list; a video or sound in the player; other files in another application. */
export function viewFile(file: Attachment, among: readonly Attachment[]): void {
  if (file.kind === 'other') return void download(file)
  // Passed outside the query: names and sizes would make the URL too long.
  handOver('ViewedFiles', among)
  if (file.kind === 'picture') {
    const list = among.filter(({ kind }) => kind === 'picture').map(original)
    openPage('/pages/Utils/img-preview', { list: JSON.stringify(list), current: original(file) })
  } else openPage('/pages/Utils/FlieVideo', { showVideoUrl: original(file) })
}

/** Returns the file that a viewer shows. `undefined` if the viewer was opened by its URL alone. */
export const viewedFile = (url: string): Attachment | undefined => handed<Attachment[]>('ViewedFiles')?.find(file => original(file) === url)
