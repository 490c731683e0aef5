/** Photos of a form that bear the watermark once they are saved. */
import { ImageWaterMark } from '@/api/commons'
import { setFileUrl } from '@/common/files'
import { $tip } from '@/common/tip'
import type { FileRecord } from '@/entities/file'
import { parseList } from '@/entities/json'
import type { FieldOf } from '@/forms/formList/fields'
import { openPage } from '@/runtime/stack'
import { watermarkOf } from './settings'

/** The panel that was composed for the project, or a sample of one. */
export function panelOf(projectID: string): string {
  const [picture] = watermarkOf(projectID)?.Watermarking ?? []
  return picture ? `${setFileUrl(picture.FileID)}?width=300&height=300` : '/static/img/water_model.png'
}

/** The code of that field, which no record has: the photos are added to the attachments. */
export const photos = 'fileList'

/** The field of the photos, which shows them with their watermark. If there is none for today, the first photo opens its page. */
export function photoField(projectID: string): FieldOf<'IAndV', typeof photos> {
  const { waterType, logoStatus } = watermarkOf(projectID) ?? {}
  return {
    code: photos,
    label: '添加水印图片',
    el: 'IAndV',
    Only: true,
    required: false,
    waterObj: { waterImg: panelOf(projectID), num: waterType, logoStatus },
    onFirstPhoto: () => watermarkOf(projectID) || openPage('/pages/WorkSpace/ProjectDynamic/watermarkDynamic', { proId: projectID })
  }
}

/** Nobody has composed the watermark yet: its panel comes into view, which may lie below a long form. */
export function askForWatermark(): undefined {
  $tip.toast('请选择水印模板')
  document.querySelector('.page:not(.under) [aria-label=水印模板]')?.scrollIntoView({ block: 'center', behavior: 'smooth' })
}

/** Copies that bear the watermark. Where none has been composed the user is told so, and there are none. */
export async function stamped(photos: unknown, projectID: string): Promise<FileRecord[] | undefined> {
  const Original = parseList<FileRecord>(photos)
  if (!Original.length) return []
  const watermark = watermarkOf(projectID)
  if (!watermark) return askForWatermark()
  return ImageWaterMark({ Watermarking: watermark.Watermarking, Original, num: watermark.waterType })
}
