/** Shared options of charts. Colours and fonts are in the theme. */
import { changeThreeMoney } from '@/common/money'
import { middleOf } from '../parts/wording'

/** Returns the approximate width of a text. Latin letters and digits are narrower than Chinese characters. */
const widthOf = (text: string, size: number) => [...text].reduce((width, letter) => width + (letter > '\u00ff' ? size : size * 0.57), 0)

const cut = (label: string): string => (label.length > 6 ? `${label.slice(0, 5)}...` : label)

/**
 * Returns the category axis below a chart. A few labels are horizontal, in up to two lines. More labels are rotated and, with `isCut`,
 * shortened.
 */
export function categoryAxis(given: readonly (string | number)[], isCut = false) {
  // Some servers send years and numbers of buildings as numbers.
  const names = given.map(String)
  const room = (innerWidth - 112) / names.length
  const fits = (label: string) => widthOf(label, 12) <= room
  const half = (label: string) => (/^\d{4}-/.test(label) ? '2026-'.length : middleOf(label))
  const fold = (label: string) => (fits(label) ? label : `${label.slice(0, half(label))}\n${label.slice(half(label))}`)
  const isFlat = names.every(name => fits(name.slice(0, half(name))))
  const rotated = isCut ? { formatter: cut } : {}
  return { type: 'category', data: names, axisLabel: isFlat ? { rotate: 0, formatter: fold } : rotated }
}

/** An axis for counts, with whole numbers only. */
export const countAxis = { type: 'value', minInterval: 1 }

function yuan(amount: number): string {
  if (amount >= 1e8) return `${amount / 1e8}亿元`
  if (amount >= 1e4) return `${amount / 1e4}万元`
  return amount === 1 ? '' : `${amount}元`
}
/** A logarithmic axis, on which small amounts are visible beside large ones. */
export const moneyAxis = (logBase: number) => ({
  type: 'log',
  logBase,
  // From 10 billion yuan on, ECharts would make steps of ten powers.
  interval: 1,
  max: ({ max }: { max: number }) => logBase ** Math.ceil(Math.log10(Math.max(max, logBase)) / Math.log10(logBase)),
  axisLabel: { formatter: yuan }
})
/** Returns `null` for amounts that a logarithmic axis can't show. */
export const bar = (amount = 0) => (amount > 0 ? amount : null)

/** Shows one tooltip for all values of the touched category. */
export const axisTooltip = { trigger: 'axis', axisPointer: { type: 'shadow' } }
/** The same for amounts in yuan, which the axis may show in other units. */
export const moneyTooltip = { ...axisTooltip, valueFormatter: (amount: unknown) => changeThreeMoney(amount) || '--' }

/** Adds a slider below a chart with many categories. At first, half of them are visible, but at most eight. */
export const slider = (categories: number) => ({
  grid: { outerBounds: { top: 0, right: 0, bottom: 20, left: 0 } },
  dataZoom: { type: 'slider', startValue: 0, endValue: Math.min(Math.ceil(categories / 2), 8) - 1, filterMode: 'empty' }
})

/** Adds the slider if the categories don't fit side by side. */
export const sliderIfMany = (categories: number) => (categories > 6 ? slider(categories) : {})

/** Height of one row in a legend, and the space between its items */
const legendRow = 30
const legendGap = 16
/** Returns the height of a legend without its first row. ECharts wraps a legend, but doesn't move the chart down. */
export function legendOverflow(names: readonly string[]): number {
  const room = innerWidth - 48
  let rows = 0
  let used = room
  for (const name of names) {
    const width = widthOf(name, 14) + 13
    if (used + width > room) {
      rows++
      used = 0
    }
    used += width + legendGap
  }
  return legendRow * Math.max(0, rows - 1)
}

/** Adds a legend above a chart, and moves the chart below it. */
export function withLegend<C extends { grid?: object; series: readonly { name?: unknown }[] }>(chart: C) {
  const names = chart.series.map(({ name }) => String(name))
  return { ...chart, legend: {}, grid: { ...chart.grid, top: 52 + legendOverflow(names) } }
}

interface DescribedChart {
  xAxis?: { data?: readonly unknown[] }
  yAxis?: { name?: string; axisLabel?: { formatter?: (value: number) => string } }
  series?: DescribedSeries | readonly DescribedSeries[]
}
interface DescribedSeries {
  name?: unknown
  data?: readonly unknown[]
}
/** Returns the values of a chart as text for screen readers, with a sentence for each series. */
export function describeChart(option: object): string {
  const { xAxis, yAxis, series = [] } = option as DescribedChart
  const format = yAxis?.axisLabel?.formatter ?? String
  const sentences = [series].flat().map(({ name, data = [] }) => {
    const values = data.flatMap((entry, i) => {
      const point = entry instanceof Object ? (entry as { name?: string; value?: number }) : { value: entry as number }
      return typeof point.value === 'number' ? `${point.name ?? xAxis?.data?.[i] ?? ''} ${format(point.value)}` : []
    })
    return [name, values.join('，') || '无数据'].filter(Boolean).join('：')
  })
  // The same values may be shown as bars and as a line.
  return [yAxis?.name, ...new Set(sentences)].filter(Boolean).join('。')
}
