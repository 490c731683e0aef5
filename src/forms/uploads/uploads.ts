/** Uploads the files of a form field. Each file has one entry from its selection on, which is what the page shows, removes and saves. */
import { onBeforeUnmount, type ShallowRef, shallowReactive, shallowRef, watch } from 'vue'
import { parallelUploads, uploadFile } from '@/api/upload'
import { AlIconPic, setFileUrl } from '@/common/files'
import { onRetry } from '@/components/load'
import type { FileRecord } from '@/entities/file'
import { parseList } from '@/entities/json'
import { beforeCheck } from '@/forms/formList/context'
import { discardPhoto } from '@/runtime/media'
import { ApiError } from '@/utils/request'

export interface Upload {
  readonly key: number
  readonly name: string
  /** The icon of the file type; "pic.png" for a picture. */
  readonly icon: string
  /** The URL for the preview: a blob URL for a file from this phone. */
  readonly url: string
  state: 'waiting' | 'sending' | 'stored' | 'failed'
  /** The uploaded part, from 0 to 1. */
  share: number
  record?: FileRecord
}
interface Sending extends Upload {
  readonly file: File
  readonly abort: AbortController
  /** The response was lost, or the session has expired, so the upload is retried as soon as it can succeed. */
  mayRetry?: boolean
  /** Settles when the file is stored or has failed. */
  sent?: Promise<void>
}

/** Returns the progress as text. Some uploads don't report it. */
export const progressOf = ({ share }: Upload): string => (share ? `${Math.round(share * 100)}%` : '上传中')

/** Returns the URL of a thumbnail. For a picture from this phone, returns the picture itself. */
export const smallOf = ({ url }: Upload, size: string): string => (url.startsWith('blob:') ? url : `${url}?${size}`)

let count = 0
const iconOf = (suffix: string, type: string) => (type.startsWith('image/') ? 'pic.png' : (AlIconPic(suffix) ?? 'file.png'))

const stored = (record: FileRecord): Upload => ({
  key: ++count,
  name: record.FileName,
  icon: iconOf(record.Suffix, record.ContentType ?? ''),
  url: setFileUrl(record.FileID),
  state: 'stored',
  share: 1,
  record
})
const chosen = (file: File): Sending =>
  shallowReactive({
    key: ++count,
    name: file.name,
    icon: iconOf(/\.\w+$/.exec(file.name)?.[0] ?? '', file.type),
    url: URL.createObjectURL(file),
    state: 'waiting',
    share: 0,
    file,
    abort: new AbortController()
  })
const isSending = (upload: Upload): upload is Sending => 'file' in upload

/** The number of further uploads that may start. */
let free = parallelUploads
const waiting: (() => void)[] = []
async function inTurn<T>(task: () => Promise<T>): Promise<T> {
  if (free > 0) free--
  else await new Promise<void>(next => waiting.push(next))
  try {
    return await task()
  } finally {
    const next = waiting.shift()
    if (next) next()
    else free++
  }
}

export interface Uploads {
  readonly list: Readonly<ShallowRef<readonly Upload[]>>
  /** Returns the files that aren't uploaded yet. */
  unsent(): File[]
  /** Adds files. Uploads them at once, or with `byHand` when `start` is called. */
  add(files: File[]): void
  start(): void
  retry(upload: Upload): void
  /** Removes a file, and aborts its upload. */
  remove(upload: Upload): void
}

/**
 * Uploads files, and passes the records of the stored ones to `change`, in the order of their selection. A form is only saved once all of
 * its files are stored. If the field holds a `single` file, a new one replaces it once it is stored.
 */
export function useUploads(
  value: () => unknown,
  change: (records: FileRecord[], added?: FileRecord) => void,
  single: () => boolean = () => false,
  { way = uploadFile, byHand = false }: { way?: typeof uploadFile; byHand?: boolean } = {}
): Uploads {
  const list = shallowRef<readonly Upload[]>([])
  const records = () => list.value.flatMap(({ record }) => record ?? [])
  const ids = (files: FileRecord[]) => files.map(({ FileID }) => FileID).join()

  // The page may load another record into the form. Pending uploads stay in the list.
  watch(
    () => parseList<FileRecord>(value()),
    given => {
      if (ids(given) !== ids(records())) list.value = [...given.map(stored), ...list.value.filter(({ record }) => !record)]
    },
    { immediate: true }
  )

  async function send(upload: Sending): Promise<void> {
    const { file, abort } = upload
    Object.assign(upload, { state: 'waiting', share: 0 })
    try {
      const record = await inTurn(() => {
        abort.signal.throwIfAborted()
        upload.state = 'sending'
        return way(file, {
          signal: abort.signal,
          onProgress: share => {
            upload.share = share
          }
        })
      })
      abort.signal.throwIfAborted()
      Object.assign(upload, { state: 'stored', record })
      if (single()) list.value = [upload]
      change(records(), record)
    } catch (error) {
      upload.state = 'failed'
      const status = error instanceof ApiError ? error.status : undefined
      upload.mayRetry = !status || status === 401
    }
  }
  const start = (upload: Sending) => {
    upload.sent = send(upload)
  }
  const inState = (...states: Upload['state'][]) => list.value.filter(isSending).filter(({ state }) => states.includes(state))
  const pending = () => inState('waiting', 'sending')
  const failed = () => inState('failed')
  const unsent = () => inState('waiting', 'sending', 'failed')

  function retryFailed() {
    for (const upload of failed()) if (upload.mayRetry) start(upload)
  }
  onRetry(retryFailed)

  beforeCheck(
    async () => {
      // Saving is another try for the uploads that the server hasn't rejected.
      retryFailed()
      while (pending().length) await Promise.all(pending().map(({ sent }) => sent))
      return failed().length ? `${failed().length}个文件上传失败，请重试或删除` : undefined
    },
    () => unsent().length > 0
  )

  function drop({ abort, url, file }: Sending): void {
    abort.abort()
    URL.revokeObjectURL(url)
    discardPhoto(file)
  }
  onBeforeUnmount(() => list.value.filter(isSending).forEach(drop))

  function remove(upload: Upload): void {
    list.value = list.value.filter(other => other !== upload)
    if (isSending(upload)) drop(upload)
    if (upload.record) change(records())
  }

  return {
    list,
    unsent: () => unsent().map(({ file }) => file),
    add(files) {
      const uploads = files.map(chosen)
      if (single()) for (const earlier of unsent()) remove(earlier)
      list.value = [...list.value, ...uploads]
      if (!byHand) uploads.forEach(start)
    },
    start() {
      for (const upload of inState('waiting')) if (!upload.sent) start(upload)
    },
    retry: upload => {
      if (isSending(upload)) start(upload)
    },
    remove
  }
}
