/** Shows stored files: in the client or its plug-in if available, otherwise in the page or the browser. */
import { AlIconPic, setFileUrl } from '@/common/files'
import { download, toAttachment } from '@/components/files/attachments'
import type { FileRecord } from '@/entities/file'
import { pageAddress } from '@/runtime/address'
import { openDialog } from '@/runtime/present'
import { baseUrl } from '@/store/keys'
import { isGuid } from '@/utils/where'
import { GetFileExtensions } from './files'
import { host } from './host'
import FilesWindow from './windows/FilesWindow.vue'
import type { WindowLook } from './windows/look'
import PicturesWindow from './windows/PicturesWindow.vue'
import VideoWindow from './windows/VideoWindow.vue'

/** Returns the URL of a stored file by its ID, of a path on the server, or of a data URL. */
const addressOf = (file: string): string =>
  isGuid(file) ? `${setFileUrl(file)}?isArt=true` : new URL(file, baseUrl.value || location.origin).href

/** Shows a picture, and with the arrows the others of its list. */
export const PicPreview2 = (picture: string, list: readonly string[] = []): Promise<unknown> =>
  openDialog(PicturesWindow, { start: addressOf(picture), list: list.map(addressOf) })

export interface Video extends WindowLook {
  url: string
  autoplay?: boolean
  loop?: boolean
}
export const VideoPreview2 = ({ url, autoplay = true, loop = false, ...look }: Video): Promise<unknown> =>
  openDialog(VideoWindow, { look: { title: '视频', width: '95vw', height: '95vh', ...look }, address: addressOf(url), autoplay, loop })

const fetchFile = (FileID: string): void => void download(toAttachment({ FileID }))
const show = (FileID: string): void => (host.tool?.FilePreview ?? fetchFile)(FileID)
const ShiPing = (file: string): void => (host.tool?.VideoPreview ?? (url => void VideoPreview2({ url })))(file)

/** "instance" is for files of an approval, which can be signed in the plug-in. */
type Use = '' | 'instance'

/** Returns the URL of the plug-in's page for a file. */
function officePage(FileID: string, signedAs?: string): string {
  const signing = { fileID: FileID, Suffix: `.${signedAs}`, signFileID: host.signature ?? '' }
  const page = signedAs ? pageAddress('approve.html', signing) : pageAddress('preview.html', { id: FileID })
  return `${baseUrl.value || location.origin}/Tool/WebOfficeTest/src/${page}`
}
function FilePreview(FileID: string, type: Use = '', ext?: 'doc' | 'xls'): void {
  if (host.webOffice) location.assign(`WebOffice://|${host.webOffice.token}|${officePage(FileID, type && ext)}`)
  else show(FileID)
}

type Way = (FileID: string, type: Use, pictures: readonly string[]) => void
const seen: Way = id => ShiPing(id)
const ways: Record<string, Way> = {
  'doc.png': (id, type) => FilePreview(id, type, 'doc'),
  'XLS.png': (id, type) => FilePreview(id, type, 'xls'),
  'ppt1.png': id => FilePreview(id),
  'Txt.png': id => FilePreview(id),
  'mp4.png': seen,
  'mp3.png': seen,
  'PDF.png': show,
  'pic.png': (id, _, pictures) => void PicPreview2(id, pictures)
}
const wayOf = (name: string): Way | undefined => ways[AlIconPic(GetFileExtensions(name)) ?? '']
/** Whether a file can be shown. Other files are downloaded. */
export const isCanPreview = (name: string): boolean => Boolean(wayOf(name))

export const previews = {
  /** Shows a stored file by its name or suffix. Files that can't be shown are downloaded. */
  Preview: (name: string, FileID: string, type: Use = '', pictures: readonly string[] = []): void =>
    (wayOf(name) ?? fetchFile)(FileID, type, pictures),
  /** Whether a file can be shown, by its name. */
  isCanPreview,
  /** Opens a document in the office program of the user's computer if the client has the plug-in, otherwise in the browser. */
  FilePreview,
  /** Shows a document in the client if it can do so, otherwise downloads it. */
  Yulan: show,
  /** Plays a stored video. */
  ShiPing,
  /** Plays a stored video. */
  VideoPreview: ShiPing,
  /** Shows a stored picture. */
  PicPreview: (FileID: string): void => (host.tool?.PicPreview ?? (id => void PicPreview2(id)))(FileID),
  /** Shows a picture over the whole client. The arrows lead to the others of `list`. */
  PicPreview2,
  /** Plays the video at a URL in a window. */
  VideoPreview2
}

/** Shows the files of a record in a window. The viewer can switch between its images. */
export function FileList(title: string, files: readonly FileRecord[]): Promise<unknown> {
  const pictures = files.filter(({ Suffix }) => AlIconPic(Suffix) === 'pic.png').map(({ FileID }) => FileID)
  const look = ({ FileID, Suffix }: FileRecord) => previews.Preview(Suffix, FileID, '', pictures)
  return openDialog(FilesWindow, { title, files, look, canLook: isCanPreview })
}

/** Opens the page's images `img.image-zoom` and links `a.video_link` in a viewer on a click. */
export function showimg(): void {
  const pictures = [...document.querySelectorAll<HTMLImageElement>('img.image-zoom')]
  const addresses = pictures.map(({ src }) => src)
  for (const picture of pictures) picture.onclick = () => void PicPreview2(picture.src, addresses)
  for (const link of document.querySelectorAll<HTMLAnchorElement>('a.video_link')) {
    link.onclick = event => {
      event.preventDefault()
      void VideoPreview2({ url: link.href })
    }
  }
}
