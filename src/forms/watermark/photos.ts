/** The photos of a form, which get a watermark when they are saved. */
import { ImageWaterMark } from '@/api/commons'
import { uploadFile } from '@/api/upload'
import { setFileUrl } from '@/common/files'
import { $tip } from '@/common/tip'
import type { FileRecord } from '@/entities/file'
import { parseList } from '@/entities/json'
import type { FieldOf } from '@/forms/formList/fields'
import { currentPage, pages } from '@/runtime/pages'
import { openDialog } from '@/runtime/present'
import { openPage } from '@/runtime/stack'
import DrawnPanel from './DrawnPanel.vue'
import {
  forgetPanel,
  keepLines,
  keepWatermark,
  type Line,
  linesOfToday,
  renewedLines,
  summary,
  type Watermark,
  watermarkOf
} from './settings'

/** Returns the project's watermark panel, or a sample if there is none. */
export function panelOf(projectID: string): string {
  const [picture] = watermarkOf(projectID)?.Watermarking ?? []
  return picture ? `${setFileUrl(picture.FileID)}?width=300&height=300` : '/static/img/water_model.png'
}

/** Uploads the panel of these lines, and returns the watermark that consists of it. */
export const uploadPanel = async (lines: readonly Line[], picture: File): Promise<Watermark> =>
  summary(lines, await uploadFile(picture, { query: { filename: 'water.jpg' } }))

/** Renders the panel with these lines. If that fails, removes the old panel, which shows the time of another record. */
async function renewPanel(projectID: string, lines: Line[] | undefined): Promise<void> {
  if (!lines) return
  const old = watermarkOf(projectID)
  const picture = await openDialog<File>(DrawnPanel, { lines })
  const watermark = picture && (await uploadPanel(lines, picture).catch(() => undefined))
  // Meanwhile the user may have composed another one.
  if (watermarkOf(projectID) !== old) return
  keepLines(projectID, lines)
  if (watermark) keepWatermark(watermark)
  else forgetPanel()
}
let renewal = Promise.resolve()

/** Returns the project's watermark after its time was updated to that of the photos. If that has failed, tries again. */
export async function currentWatermark(projectID: string): Promise<Watermark | undefined> {
  await renewal
  if (!watermarkOf(projectID)) await renewPanel(projectID, linesOfToday(projectID))
  return watermarkOf(projectID)
}

/** The ID of the form for whose photos the user has set the time. */
let timedForm: number | undefined
/** Call it in the page that edits the watermark of a form, when the user has changed the time. It then stays until the form is left. */
export const keepTime = (): void => {
  timedForm = pages.at(-2)?.id
}

function startPhotos(projectID: string): void {
  if (!watermarkOf(projectID)) openPage('/pages/WorkSpace/ProjectDynamic/watermarkDynamic', { proId: projectID })
  else if (currentPage()?.id !== timedForm) renewal = renewPanel(projectID, renewedLines(projectID))
}

/** The code of the photo field. Records don't have it: the photos are added to the attachments. */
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
    onFirstPhoto: () => startPhotos(projectID)
  }
}

/** There is no watermark yet: scrolls to its panel, which may be below a long form. */
export function askForWatermark(): undefined {
  $tip.toast('请选择水印模板')
  document.querySelector('.page:not(.under) [aria-label=水印模板]')?.scrollIntoView({ block: 'center', behavior: 'smooth' })
}

/** Returns copies of the photos with the watermark. If there is none, shows a message and returns no copies. */
export async function addWatermark(photos: unknown, projectID: string): Promise<FileRecord[] | undefined> {
  const Original = parseList<FileRecord>(photos)
  if (!Original.length) return []
  const watermark = await currentWatermark(projectID)
  if (!watermark) return askForWatermark()
  return ImageWaterMark({ Watermarking: watermark.Watermarking, Original, num: watermark.waterType })
}

/** Adds the stamped photos to a record's files. After a lost response, the record may already have them. */
export const attachPhotos = (files: readonly FileRecord[], photos: readonly FileRecord[]): FileRecord[] => [
  ...files.filter(({ FileID }) => !photos.some(photo => photo.FileID === FileID)),
  ...photos
]
