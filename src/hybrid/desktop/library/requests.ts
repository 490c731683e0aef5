/** The requests of the client's pages. They reject on errors, which have been reported to the user unless the request is `quiet`. */
import { sendForm, uploadFile } from '@/api/upload'
import type { FileRecord } from '@/entities/file'
import { ApiError, basedOn, isEditConflict, type RequestOptions, request } from '@/utils/request'
import { Where } from '@/utils/where'
import { DeleteFileExtensions, dealImage } from './files'
import { M_error } from './messages'
import { idIn, receive, receivedAt } from './received'
import { AlDate } from './times'

type Fields = Record<string, unknown>
type Options = Pick<RequestOptions, 'quiet' | 'signal'>

/** Records store lists and other records as JSON strings. */
function textOf(value: unknown): string {
  if (value instanceof Date) return AlDate.XLT(value) ?? ''
  return value instanceof Object && !(value instanceof Where) ? JSON.stringify(value) : String(value ?? '')
}
/** Encodes fields like an HTML form. */
const formOf = (fields: Fields): URLSearchParams =>
  new URLSearchParams(Object.entries(fields).flatMap(([name, value]) => (value === undefined ? [] : [[name, textOf(value)]])))

/** Formats the times in a query. */
const queryOf = (fields: Fields): Fields =>
  Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, value instanceof Date ? textOf(value) : value]))

const noFile = '请选择文件'
/** Returns the file that is chosen in an input, by the element's ID. Tells the user and throws if there is none. */
export function chosenFile(id: string): File {
  const field = document.getElementById(id)
  const file = field instanceof HTMLInputElement ? field.files?.[0] : undefined
  if (file) return file
  M_error(noFile)
  throw new ApiError(noFile)
}

let sending = 0
/** Disables submit buttons during an upload, so that it can't be submitted without the file. */
async function holdButtons<T>(work: Promise<T>): Promise<T> {
  const count = (by: number): void => {
    sending += by
    for (const button of document.querySelectorAll('.submit-button')) button.toggleAttribute('disabled', sending > 0)
  }
  count(1)
  return work.finally(() => count(-1))
}

/** Uploads a form with files. Like other writes of the client, it may have an empty response. */
const sendFiles = <T>(url: string, body: FormData, options?: Options): Promise<T> =>
  sendForm(url, body, { expected: 'nothing', isEntered: false, ...options })
const sendChosen = async (id: string): Promise<FileRecord> => uploadFile(chosenFile(id))
const userName = (UserID: string): Promise<string> =>
  request({ url: '/Systems/Home/GetNameint', query: { iUserID: UserID }, expected: 'nothing', quiet: true })

async function send<T>(options: RequestOptions): Promise<T> {
  try {
    const response = await request<T>(options)
    receive(response, options.method && idIn(options.url))
    return response
  } catch (error) {
    // Unlike the app's pages, those of the client don't load the record again by themselves.
    if (isEditConflict(error) && !options.quiet) M_error('该数据刚被他人修改，请刷新页面后重试')
    throw error
  }
}

/** Requests to the server, as the client's user. Failures are shown to the user. */
export const Alajax = {
  /** Sends a GET request. */
  get: <T>(url: string, query: Fields = {}, options?: Options): Promise<T> => send({ url, query: queryOf(query), ...options }),
  /** Sends a POST request with form fields. */
  post: <T>(url: string, fields: Fields, options?: Options): Promise<T> =>
    send({ url, method: 'POST', body: formOf(fields), expected: 'nothing', isEntered: false, ...options }),
  /**
   * Sends a PUT request with form fields. With the record's `Revision` as `BaseRevision`, it is rejected if another user has changed the
   * record since.
   */
  put: <T>(url: string, fields: Fields, options?: Options): Promise<T> =>
    send({ url, method: 'PUT', body: formOf(fields), expected: 'nothing', ...options }),
  /** Sends a DELETE request. If another user has changed the record, it is rejected until the page has received the record again. */
  delete: <T>(url: string, options?: Options): Promise<T> =>
    basedOn(receivedAt(url), () => send({ url, method: 'DELETE', expected: 'nothing', once: true, ...options })),
  /** Sends a GET request. Failures aren't shown to the user. */
  GetAsync: <T>(url: string): Promise<T> => send({ url, quiet: true }),

  /** Writes the name of a user into elements of the page. */
  async GetName(parts: string, UserID: string): Promise<void> {
    const name = await userName(UserID)
    for (const part of document.querySelectorAll(parts)) part.textContent = name
  },
  /** Fetches the name of a user. */
  GetName2: userName,

  /** Uploads a file to the server's storage (上传). */
  YQSC: (...given: Parameters<typeof uploadFile>): Promise<FileRecord> => holdButtons(uploadFile(...given)),
  /** Uploads the file that is chosen in an input, by the element's ID. */
  YQZDSC: sendChosen,
  /** Does the same as `YQZDSC`. */
  YQFL: sendChosen,
  /** Uploads the picture that is chosen in an input, scaled down (压缩). Formats that the browser can't read are uploaded unchanged. */
  YQYS: async (id: string): Promise<FileRecord> => {
    const picture = chosenFile(id)
    const scaled = await dealImage(picture, 1920).catch(() => undefined)
    return scaled ? uploadFile(scaled, { name: `${DeleteFileExtensions(picture.name)}.jpg` }) : uploadFile(picture)
  },
  /** Uploads a form with files to another URL. */
  YqscUrl: sendFiles,
  /** Does the same as `YqscUrl`. */
  YqfpscUrl: sendFiles,
  /** Uploads the file that is chosen in an input to another URL. */
  async YqscF<T>(url: string, id: string): Promise<T> {
    const body = new FormData()
    body.append('file', chosenFile(id))
    return sendFiles(url, body)
  }
}
