/**
 * Uploads a file directly from the phone's storage. Through the web view it would be converted to a single string, for which a long video
 * is too large.
 */
import { FileTransfer } from '@capacitor/file-transfer'
import { type AxiosAdapter, AxiosError, type AxiosResponse } from 'axios'

export const phoneFile =
  (path: string, size: number): AxiosAdapter =>
  async config => {
    const { url = '', headers, timeout, onUploadProgress } = config
    const answer = (status: number, text = ''): AxiosResponse => ({ config, status, statusText: '', headers: {}, data: text })
    const progress = await FileTransfer.addListener('progress', ({ bytes, contentLength }) => {
      // Several files may be uploading to the same URL. They are told apart by their size, to which a request only adds little.
      if (Math.abs(contentLength - size) < 1000) onUploadProgress?.({ bytes, loaded: bytes, total: contentLength, lengthComputable: true })
    })
    try {
      const options = { url, path, headers: { Authorization: String(headers.Authorization) }, readTimeout: timeout, progress: true }
      const { responseCode, response } = await FileTransfer.uploadFile(options)
      return answer(Number(responseCode), response)
    } catch (error) {
      const { httpStatus, body } = (error as { data?: { httpStatus?: number; body?: string } }).data ?? {}
      throw new AxiosError('', undefined, config, undefined, httpStatus ? answer(httpStatus, body) : undefined)
    } finally {
      void progress.remove()
    }
  }
