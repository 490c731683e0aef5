/** Icons for file types. */
import './icons.css'
import { AlIconPic } from '@/common/files'
import { GetFileExtensions } from './files'

const colours: Record<string, string> = {
  'pic.png': 'image',
  'doc.png': 'primary',
  'XLS.png': 'excel',
  'ppt1.png': 'warning',
  'Txt.png': 'text',
  'mp4.png': 'movie',
  'mp3.png': 'audio',
  'ZIP.png': 'archive',
  'PDF.png': 'pdf'
}

/** Files of the client's pricing programs. Their icons are on its server. */
const pricing: Record<string, string> = {
  '.yqjz': 'tj',
  '.yqaz': 'az',
  '.yqzp': 'zp',
  '.yqsz': 'sz',
  '.yqsw': 'sw',
  '.yqyl': 'yl',
  '.yqgz': 'gz',
  '.yqgjz': 'gj',
  '.yqgdt': 'gdt',
  '.yqgda': 'gda'
}

/** Icons for kinds of files, by file name or suffix. */
export const AlIcon = {
  /** Returns the URL of the icon. */
  Pic(name: string | undefined): string | undefined {
    if (!name) return
    const suffix = GetFileExtensions(name).toLowerCase()
    const icon = pricing[suffix]
    return icon ? `/img/JiJiaIcon/${icon}.ico` : `/static/common/fileTypeBig/${AlIconPic(suffix) ?? 'RuvazAvevu.png'}`
  },
  /** Returns the CSS classes that show the icon. */
  Class(name: string | undefined): string {
    if (!name) return ''
    const colour = colours[AlIconPic(GetFileExtensions(name)) ?? '']
    return colour ? `file-icon text-${colour}` : 'file-icon'
  }
}
