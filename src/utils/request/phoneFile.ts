/** Uploads a file directly from the phone's storage. Through the web view it would be converted to a single string. */
import { FileTransfer } from '@capacitor/file-transfer'
import { type AxiosAdapter, AxiosError, type AxiosResponse } from 'axios'
import { storageRefusal } from '@/runtime/files'
import { fromStorage } from '@/runtime/uploads'
import { ApiError } from './error'

export const phoneFile =
  (file: Blob): AxiosAdapter =>
  async config => {
    const { url = '', headers, timeout, onUploadProgress } = config
    const answer = (status: number, text = ''): AxiosResponse => ({ config, status, statusText: '', headers: {}, data: text })
    const progress = await FileTransfer.addListener('progress', ({ bytes, contentLength }) => {
      // Several files may be uploading to the same URL. They are told apart by their size, to which a request only adds little.
      if (Math.abs(contentLength - file.size) < 1000)
        onUploadProgress?.({ bytes, loaded: bytes, total: contentLength, lengthComputable: true })
    })
    const options = { url, headers: { Authorization: String(headers.Authorization) }, readTimeout: timeout, progress: true }
    try {
      const { responseCode, response } = await fromStorage(file, path =>
        FileTransfer.uploadFile({ ...options, path, mimeType: file.type || undefined })
      )
      return answer(Number(responseCode), response)
    } catch (error) {
      const refusal = storageRefusal(error)
      if (refusal) throw new ApiError(refusal)
      const { httpStatus, body } = (error as { data?: { httpStatus?: number; body?: string } }).data ?? {}
      throw new AxiosError('', undefined, config, undefined, httpStatus ? answer(httpStatus, body) : undefined)
    } finally {
      void progress.remove()
    }
  }
