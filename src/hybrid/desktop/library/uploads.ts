/** Opens windows in which the user uploads files of given types. */
import { DrawingExt, imgExt, Voice, video } from '@/common/files'
import type { FileRecord } from '@/entities/file'
import { openDialog } from '@/runtime/present'
import { docment } from './constants'
import { DeleteFileExtensions, GetFileExtensions } from './files'
import UploadWindow from './windows/UploadWindow.vue'

/** A type of files, with its suffixes separated by commas. */
export interface FileKind {
  title: string
  extensions: string
}
const kinds = {
  pic: { title: '图片', extensions: imgExt.join() },
  doc: { title: '文档', extensions: docment.join() },
  video: { title: '视频', extensions: video.join() },
  Voice: { title: '音频', extensions: Voice.join() },
  Drawing: { title: '图纸', extensions: DrawingExt.join() }
}
/** Maximum size in megabytes */
const largest = 1024
/** Returns the files that can be uploaded, and why the others can't. */
export function sift(files: readonly File[], wanted: readonly FileKind[]) {
  const suffixes = wanted.flatMap(({ extensions }) => extensions.toLowerCase().split(','))
  const small = files.filter(({ size }) => size <= largest * 1024 ** 2)
  const fitting = small.filter(({ name }) => !wanted.length || suffixes.includes(GetFileExtensions(name).slice(1).toLowerCase()))
  const reasons = [
    ...(small.length < files.length ? [`文件不能超过${largest}MB`] : []),
    ...(fitting.length < small.length ? [`只能上传${wanted.map(({ title }) => title).join('、')}`] : [])
  ]
  return { fitting, reason: reasons.join('，') }
}

export type Wanted = readonly (keyof typeof kinds | FileKind)[]
export const kindsOf = (types: Wanted): FileKind[] => types.map(type => (typeof type === 'string' ? kinds[type] : type))

/** An uploaded file with the server's response. */
export interface Sent<T = FileRecord> {
  name: string
  remoteData: T
}

const open = (title: string, types: Wanted, more: object): Promise<void> =>
  openDialog(UploadWindow, { title, kinds: kindsOf(types), ...more })

function bare({ name, remoteData }: Sent): Sent {
  const FileName = DeleteFileExtensions(name)
  return { name: FileName, remoteData: { ...remoteData, FileName } }
}

/** Lets the user upload files. `fn` receives each stored file, `allfn` all of them at the end. Their names have no suffix. */
export const UploadFile = (title: string, fn?: (file: Sent) => void, allfn?: (files: Sent[]) => void, types: Wanted = []): Promise<void> =>
  open(title, types, { onSent: (file: Sent) => fn?.(bare(file)), onDone: (files: Sent[]) => allfn?.(files.map(bare)) })

/** Lets the user upload files to another URL, and passes on its responses. */
export const UploadFileUrl = <T>(
  title: string,
  url: string,
  fn?: (file: Sent<T>) => void,
  allfn?: (files: Sent<T>[]) => void,
  types: Wanted = []
): Promise<void> => open(title, types, { url, onSent: fn, onDone: allfn })
