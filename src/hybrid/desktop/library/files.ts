/** File names, sizes and types, and files that are created in the browser. */
import { conver } from '@/common/files'
import { saveFile } from '@/runtime/files'
import { webAddress } from '@/runtime/webview'

/** Returns a file size, or an empty string for an empty file. */
export const SizeChange = (bytes: unknown): string => (Number(bytes) > 0 ? conver(Number(bytes)) : '')

const units = ['B', 'KB', 'MB', 'GB', 'TB', 'PB', 'EB', 'ZB', 'YB']
/** Returns a file size such as "1.50 KB". */
export function bytesToSize(bytes: number): string {
  if (!bytes) return '0 B'
  const unit = Math.floor(Math.log2(bytes) / 10)
  return `${(bytes / 1024 ** unit).toFixed(2)} ${units[unit]}`
}

/** Returns the suffix with its point, or an empty string if the name has none. */
export const GetFileExtensions = (name: string): string => /\.[^.]*$/.exec(name)?.[0] ?? ''
export const DeleteFileExtensions = (name: string): string => name.slice(0, name.length - GetFileExtensions(name).length)
/** Shortens a file name to a length, with "..." at its end. */
export const fileName = (name: string, length: number): string => (name.length > length ? `${name.slice(0, length)}...` : name)

export const exportFile = (data: BlobPart, name = '下载.txt'): Promise<void> => saveFile(new File([data], name))

/** Downloads a file without leaving the page. */
export function downloadFile(address: string): void {
  const url = webAddress(address, location.href)
  if (url) document.body.append(Object.assign(document.createElement('iframe'), { hidden: true, src: url.href }))
}

const dataUrl = (file: Blob): Promise<string> =>
  new Promise((done, fail) => {
    const reader = new FileReader()
    reader.onload = () => done(String(reader.result))
    reader.onerror = () => fail(reader.error)
    reader.readAsDataURL(file)
  })
/** Reads the first file: a text as it is, an image as a data URL. Returns an empty string for other types. */
export async function jsReadFiles([file]: readonly File[]): Promise<string> {
  if (file?.type.includes('text')) return file.text()
  return file?.type.includes('image') ? dataUrl(file) : ''
}

interface Column {
  name: string
  /** "index" is the row number; "Parent.Name" is a nested field. */
  key: string
}
const plain = (text: unknown): string => String(text ?? '').replaceAll(/[&<>]/g, sign => `&#${sign.charCodeAt(0)};`)
const valueAt = (row: object, key: string): unknown =>
  key.split('.').reduce<unknown>((value, name) => (value instanceof Object ? Reflect.get(value, name) : undefined), row)

/** Returns an HTML table for spreadsheet programs. All cells are text, so that long numbers aren't rounded and formulas aren't executed. */
export function sheetOf(columns: readonly Column[], rows: readonly object[]): string {
  const line = (tag: string, cells: unknown[]): string => `<tr>${cells.map(cell => `<${tag}>${plain(cell)}</${tag}>`).join('')}</tr>`
  const head = line(
    'th',
    columns.map(({ name }) => name)
  )
  const body = rows.map((row, place) =>
    line(
      'td',
      columns.map(({ key }) => (key === 'index' ? place + 1 : valueAt(row, key)))
    )
  )
  const style = 'th,td{border:.5pt solid;font:10pt "Arial Unicode MS";mso-number-format:"\\@"}th{background:#e7e6e6;font-weight:700}'
  return `<html xmlns:x="urn:schemas-microsoft-com:office:excel"><head><meta charset="utf-8"><style>${style}</style></head><body><table>${head}${body.join('')}</table></body></html>`
}
/** Saves rows as a spreadsheet. `columns` names their fields and captions; the field "index" counts the rows. */
export const tableToExcel = (columns: readonly Column[], rows: readonly object[], name = '下载'): Promise<void> =>
  saveFile(new File([sheetOf(columns, rows)], `${name}.xls`, { type: 'application/vnd.ms-excel' }))

/** Returns a picture or the picture at a URL as JPEG, scaled down to a longest side. Transparent areas turn white. */
export async function dealImage(picture: Blob | string, longest: number): Promise<Blob> {
  const bitmap = await createImageBitmap(typeof picture === 'string' ? await (await fetch(picture)).blob() : picture)
  const scale = Math.min(1, longest / Math.max(bitmap.width, bitmap.height))
  const canvas = new OffscreenCanvas(Math.trunc(bitmap.width * scale), Math.trunc(bitmap.height * scale))
  const paper = canvas.getContext('2d')
  if (paper) {
    paper.fillStyle = '#fff'
    paper.fillRect(0, 0, canvas.width, canvas.height)
    paper.drawImage(bitmap, 0, 0, canvas.width, canvas.height)
  }
  bitmap.close()
  return canvas.convertToBlob({ type: 'image/jpeg', quality: 0.6 })
}
