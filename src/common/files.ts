/** Stored files: where the server keeps them, their kinds and their sizes. */
import type { FileRecord } from '@/entities/file'
import { parseList } from '@/entities/json'
import { baseUrl } from '@/store/keys'

/** Returns the URL of a stored file. */
export const setFileUrl = (FileID: string): string => `${baseUrl.value}/api/File/${encodeURIComponent(FileID)}`
export const setAvatarUrl = (UserID: string): string => `${baseUrl.value}/api/User/${encodeURIComponent(UserID)}/GetAvatar`
export const setMenuIcon = (ModuleKey: string): string => `${baseUrl.value}/fonts/font_mobile/ico/${encodeURIComponent(ModuleKey)}.png`
/** Entries that would have the same icon as another one of their module. */
const ownIcons = new Map([
  ['合同查询', 'contracts'],
  ['变更登记', 'changes'],
  ['协议登记', 'agreements'],
  ['合约规划总览', 'contractPlans'],
  ['监理资料', 'supervision'],
  ['竣工资料', 'completion'],
  ['影像资料', 'pictures'],
  ['视频资料', 'videos'],
  ['录音资料', 'recordings'],
  ['图纸目录', 'drawings'],
  ['设计变更图', 'redesign'],
  ['模型目录', 'models'],
  ['总控计划', 'masterPlan'],
  ['工作任务', 'tasks'],
  ['形象进度周报', 'weeklyProgress'],
  ['安全交底', 'safety'],
  ['日报', 'daily'],
  ['周报', 'weekly'],
  ['月报', 'monthly'],
  ['组织架构', 'structure'],
  ['通知公告', 'notices'],
  ['专项咨询', 'consulting'],
  ['任务进度', 'tasks'],
  ['外聘绩效', 'externalStaff'],
  ['算量中心', 'quantities'],
  ['算量绩效', 'quantityFees'],
  ['保修阶段', 'warranty'],
  ['项目归档', 'archive']
])

/** Returns the URL of a menu entry's icon: the server's for its module, or the app's own where entries share a module. */
export function menuIconOf({ Name = '', ModuleKey = '', Url }: { Name?: string; ModuleKey?: string; Url?: string | null }): string {
  const board = /\/ConfigCenter\/.*"Name":"(\w+)"/.exec(Url ?? '')?.[1]
  if (board) return `/static/boards/${board}.png`
  return ownIcons.has(Name) ? `/static/menu/${ownIcons.get(Name)}.png` : setMenuIcon(ModuleKey)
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

/** Formats a size in bytes: "1.50KB". A value over 102.4 is shown in the next larger unit. Imported files may have no size. */
export function conver(bytes: number | null | undefined): string {
  if (typeof bytes !== 'number') return ''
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
