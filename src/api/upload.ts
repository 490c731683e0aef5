/** Sends files to the server's store. */
import type { FileRecord } from '@/entities/file'
import { changeJson } from '@/entities/json'
import { fileForm, isSentFromStorage } from '@/runtime/uploads'
import { ApiError, type RequestOptions, request } from '@/utils/request'
import { phoneFile } from '@/utils/request/phoneFile'

export interface UploadOptions extends Pick<RequestOptions, 'query' | 'quiet' | 'signal' | 'onProgress'> {
  /** The file name for content without one, such as a rendered picture. */
  name?: string
}

/** The number of files that a page uploads at the same time. Three use the whole bandwidth. */
export const parallelUploads = 3

/** The slowest connection on which these uploads are still worth waiting for, in bytes per millisecond. */
const slowest = 20

/** Sends a form with files to any address of the server. */
export function sendForm<T>(url: string, body: FormData, options?: Partial<RequestOptions>): Promise<T> {
  const size = [...body.values()].reduce((sum, value) => sum + (typeof value === 'string' ? 0 : value.size), 0)
  return request<T>({ url, method: 'POST', body, timeout: 60_000 + Math.ceil((size * parallelUploads) / slowest), ...options })
}

export async function uploadFile(file: Blob, { name, query, ...options }: UploadOptions = {}): Promise<FileRecord> {
  const form = fileForm(file, name)
  const adapter = isSentFromStorage(file) ? phoneFile(file) : undefined
  const answer = await sendForm('/api/File', form.body, { adapter, query: { ...form.query, ...query }, isRepeatable: true, ...options })
  const record = changeJson<FileRecord>(answer)
  if (!record?.FileID) throw new ApiError('获取失败')
  return record
}
