/** Windows in which people send files to the server, by the kinds that a page asks for. */
import { DrawingExt, imgExt, Voice, video } from '@/common/files'
import type { FileRecord } from '@/entities/file'
import { openDialog } from '@/runtime/present'
import { docment } from './constants'
import { DeleteFileExtensions, GetFileExtensions } from './files'
import UploadWindow from './windows/UploadWindow.vue'

/** A kind of files, with its suffixes joined by commas. */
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
/** In megabytes. */
const largest = 1024
/** The files that a window takes, and why it refuses the others. */
export function sift(files: readonly File[], wanted: readonly FileKind[]) {
  const suffixes = wanted.flatMap(({ extensions }) => extensions.split(','))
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

/** A file that was sent, and what the server has said to it. */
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

/** `fn` gets each file once it is stored, and `allfn` all of them when none is left to send. Their names have no suffix. */
export const UploadFile = (title: string, fn?: (file: Sent) => void, allfn?: (files: Sent[]) => void, types: Wanted = []): Promise<void> =>
  open(title, types, { onSent: (file: Sent) => fn?.(bare(file)), onDone: (files: Sent[]) => allfn?.(files.map(bare)) })

/** Sends them to another address, and hands on what it says. */
export const UploadFileUrl = <T>(
  title: string,
  url: string,
  fn?: (file: Sent<T>) => void,
  allfn?: (files: Sent<T>[]) => void,
  types: Wanted = []
): Promise<void> => open(title, types, { url, onSent: fn, onDone: allfn })
