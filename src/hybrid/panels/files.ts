/** Opens the files of records. In the app, the page around the viewer opens them; elsewhere the browser downloads them. */
import { download, toAttachment } from '@/components/files/attachments'
import type { FileRecord } from '@/entities/file'
import { saveFile } from '@/runtime/files'
import { isHosted, openInApp, saveInApp } from '@/runtime/webview'

export const openRecordFile = (file: FileRecord): void => {
  if (isHosted) openInApp(file)
  else void download(toAttachment(file))
}

export const keepFile = (file: File): void => {
  if (isHosted) saveInApp(file)
  else void saveFile(file)
}
