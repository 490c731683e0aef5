/** Looks at files of the server: pictures and videos over the page, all others as the browser does it. */
import { type Attachment, attachment, download } from '@/components/files/attachments'
import type { FileRecord } from '@/entities/file'
import { PicPreview2, VideoPreview2 } from './windows'

/** Among other files, pictures follow each other. */
export function Preview(record: FileRecord, among: readonly FileRecord[] = [record]): void {
  const file = attachment(record)
  const whole = ({ url }: Attachment): string => `${url}?isArt=true`
  if (file.kind === 'picture') {
    const pictures = among.map(attachment).filter(({ kind }) => kind === 'picture')
    PicPreview2(whole(file), pictures.map(whole))
  } else if (file.kind === 'video') VideoPreview2({ url: file.url, title: file.name })
  else void download(file)
}
