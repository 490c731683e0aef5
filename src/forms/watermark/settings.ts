/** The watermark of site photos: the lines that the user edits, and the formats in which pages and the server store it. */

import { today } from '@/common/dates'
import type { FileRecord } from '@/entities/file'
import { tabRef } from '@/runtime/storage'
import { currentTime } from '@/utils/clock'

export interface Line {
  name: string
  value: string
  /** Whether the panel shows the line. */
  show: boolean
  type: 'select' | 'input'
  isSwitch: boolean
}

export interface Watermark {
  /** With 0, the panel covers a corner of the photo; with 1, it is below the photo. */
  waterType: 0 | 1
  logoStatus: boolean
  location: string
  /** The panel as a picture. */
  Watermarking: FileRecord[]
  /** JSON text of a list with the name and the value of each line that isn't empty. */
  WatermarkContent: string
}

const storedLines = tabRef<Line[] | undefined>('allWaterSettingList', undefined, 'project')
const storedWatermark = tabRef<Watermark | undefined>('_paramsAllWaterSetting', undefined, 'project')
/** The project that is named on the panel. */
const project = tabRef('waterSettingProject', '', 'project')
/** The time of the last edit. The panel is only valid for that day, because it shows the date and the weather. */
const day = tabRef('waterSettingDay', '', 'project')
const minute = () => currentTime().format('YYYY-MM-DD HH:mm')

const copy = (lines: readonly Line[]): Line[] => lines.map(line => ({ ...line }))

/** Returns today's watermark of the project. The watermark of another project would show the wrong name. */
export const watermarkOf = (projectID: string): Watermark | undefined =>
  project.value === projectID && day.value === today() ? storedWatermark.value : undefined
export function linesOf(projectID: string): Line[] | undefined {
  if (project.value !== projectID || !storedLines.value) return
  return day.value === today() ? copy(storedLines.value) : storedLines.value.map(renewLine)
}
/** Returns the lines that the user has confirmed today. Without a connection, their panel can be missing. */
export const linesOfToday = (projectID: string): Line[] | undefined => (day.value === today() ? linesOf(projectID) : undefined)
/** Returns the line with its initial value for a new day. */
function renewLine(line: Line): Line {
  if (line.name === '拍摄时间') return { ...line, value: minute() }
  return line.name === '天气' ? { ...line, value: '' } : { ...line }
}

/** The lines with the current time, unless the panel shows it already. Photos of another record were taken at another time. */
export function renewedLines(projectID: string): Line[] | undefined {
  const lines = linesOf(projectID)
  const time = lines && lineOf(lines, '拍摄时间')
  if (!time?.show || time.value === minute()) return
  time.value = minute()
  return lines
}

export function keepLines(projectID: string, lines: readonly Line[]): void {
  if (!watermarkOf(projectID)) storedWatermark.remove()
  project.value = projectID
  day.value = today()
  storedLines.value = copy(lines)
}
export const keepWatermark = (watermark: Watermark): void => {
  storedWatermark.value = watermark
}
/** Removes the panel but keeps the lines, so that the panel is rendered again. */
export const forgetPanel = (): void => storedWatermark.remove()
export function forgetWatermark(): void {
  storedLines.remove()
  forgetPanel()
}

const line = (name: string, value = '', isSwitch = true): Line => ({
  name,
  value,
  show: true,
  type: isSwitch ? 'input' : 'select',
  isSwitch
})

export const placements = ['遮挡', '无遮挡'] as const

export const newLines = (projectName: string): Line[] => [
  line('水印类型', placements[0], false),
  line('logo'),
  line('项目名称', projectName),
  line('施工区域'),
  line('施工内容'),
  line('拍摄时间', minute()),
  line('天气'),
  line('地点')
]

export const lineOf = (lines: readonly Line[], name: string): Line | undefined => lines.find(line => line.name === name)
export const isBelow = (lines: readonly Line[]): boolean => lineOf(lines, '水印类型')?.value === placements[1]

export const summary = (lines: readonly Line[], picture: FileRecord): Watermark => ({
  waterType: isBelow(lines) ? 1 : 0,
  logoStatus: lineOf(lines, 'logo')?.show ?? false,
  location: lineOf(lines, '地点')?.value ?? '',
  Watermarking: [picture],
  WatermarkContent: JSON.stringify(lines.flatMap(({ name, value }) => (value ? [name, value] : [])))
})
