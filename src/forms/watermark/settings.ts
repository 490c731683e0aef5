/** The watermark of site photos: the lines that its user composes, and what pages and server are told of it. */

import { today } from '@/common/dates'
import type { FileRecord } from '@/entities/file'
import { tabRef } from '@/runtime/storage'
import { currentTime } from '@/utils/clock'

export interface Line {
  name: string
  value: string
  /** Whether the panel shows it. */
  show: boolean
  type: 'select' | 'input'
  isSwitch: boolean
}

export interface Watermark {
  /** 0 lays the panel over the photo; 1 puts it below, where it hides nothing. */
  waterType: 0 | 1
  logoStatus: boolean
  location: string
  /** The panel as a picture. */
  Watermarking: FileRecord[]
  /** JSON text of a list: the name and the value of each line that has one. */
  WatermarkContent: string
}

const storedLines = tabRef<Line[] | undefined>('allWaterSettingList', undefined, 'project')
const storedWatermark = tabRef<Watermark | undefined>('_paramsAllWaterSetting', undefined, 'project')
/** The project whose name stands on the panel. */
const project = tabRef('waterSettingProject', '', 'project')
/** When it was composed: the next day it would put the wrong date and weather on the photos. */
const day = tabRef('waterSettingDay', '', 'project')
const minute = () => currentTime().format('YYYY-MM-DD HH:mm')

const copy = (lines: readonly Line[]): Line[] => lines.map(line => ({ ...line }))

/** Today's watermark of the project. That of another one would put the wrong name on its photos. */
export const watermarkOf = (projectID: string): Watermark | undefined =>
  project.value === projectID && day.value === today() ? storedWatermark.value : undefined
export function linesOf(projectID: string): Line[] | undefined {
  if (project.value !== projectID || !storedLines.value) return
  return day.value === today() ? copy(storedLines.value) : storedLines.value.map(anew)
}
/** The line as another day begins with it. */
function anew(line: Line): Line {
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
/** Without its panel, the watermark has to be composed again, from the same lines. */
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
