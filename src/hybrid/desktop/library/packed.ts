/** Downloads texts and archives. */
import { webAddress } from '@/runtime/webview'
import { exportFile } from './files'

/** Saves a text as a file. */
export const download = (name: string, text: string): Promise<void> => exportFile(text, name)

/** Downloads files as an archive: posts the fields to a URL that returns it. */
export function packDownLoad(url: string, fields: readonly { name: string; value: string | null }[]): void {
  const address = webAddress(url, location.href)
  if (!address) return
  const form = Object.assign(document.createElement('form'), { action: address.href, method: 'POST', target: '_blank', hidden: true })
  const sent = fields[0]?.value === null ? fields.slice(0, 1) : fields
  form.append(...sent.map(({ name, value }) => Object.assign(document.createElement('input'), { name, value: String(value) })))
  document.body.append(form)
  form.submit()
  form.remove()
}
