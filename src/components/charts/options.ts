/** Shared options of charts. Colours and type stand in the theme. */

const cut = (label: string): string => (label.length > 6 ? `${label.slice(0, 5)}...` : label)

/** The categories below a chart, each with its label. A few lie flat, in two lines if need be; the others are turned, and long ones cut where asked. */
export function categoryAxis(names: readonly string[], isCut = false) {
  const room = Math.floor((innerWidth - 112) / names.length / 12)
  // Most words have two letters: six part as four and two.
  const half = (label: string) => {
    const { length } = label
    if (/^\d{4}-/.test(label)) return '2026-'.length
    return length % 2 ? (length + 1) / 2 : 2 * Math.ceil(length / 4)
  }
  const fold = (label: string) => (label.length > room ? `${label.slice(0, half(label))}\n${label.slice(half(label))}` : label)
  const isFlat = names.every(name => half(name) <= room)
  return { type: 'category', data: names, axisLabel: isFlat ? { rotate: 0, formatter: fold } : isCut ? { formatter: cut } : {} }
}

/** Counts have no steps between whole numbers. */
export const countAxis = { type: 'value', minInterval: 1 }

function yuan(amount: number): string {
  if (amount >= 1e8) return `${amount / 1e8}亿元`
  if (amount >= 1e4) return `${amount / 1e4}万元`
  return amount === 1 ? '' : `${amount}元`
}
/** Small sums stay in sight beside large ones. */
export const moneyAxis = (logBase: number) => ({ type: 'log', logBase, axisLabel: { formatter: yuan } })
/** A logarithmic axis has no place for zero and below. */
export const bar = (amount = 0) => (amount > 0 ? amount : null)

/** One box for the whole category under the finger. */
export const axisTooltip = { trigger: 'axis', axisPointer: { type: 'shadow' } }

/** The slider under so many categories: half of them are in view, never more than eight. */
export const slider = (categories: number) => ({
  grid: { outerBounds: { top: 0, right: 0, bottom: 20, left: 0 } },
  dataZoom: { type: 'slider', startValue: 0, endValue: Math.min(Math.ceil(categories / 2), 8) - 1, filterMode: 'empty' }
})

/** As `slider`, where the categories are too many to stand side by side. */
export const sliderIfMany = (categories: number) => (categories > 6 ? slider(categories) : {})

/** The height of a row of a legend. */
const legendRow = 30
const widthOf = (text: string) => [...text].reduce((width, letter) => width + (letter > '\u00ff' ? 14 : 8), 0)
/** The height of the rows after the first in a legend of these names. ECharts wraps a legend, but doesn't move the chart for it. */
export function legendOverflow(names: readonly string[]): number {
  const room = innerWidth - 48
  let rows = 0
  let used = room
  for (const name of names) {
    const width = widthOf(name) + 29
    if (used + width > room) {
      rows++
      used = 0
    }
    used += width
  }
  return legendRow * Math.max(0, rows - 1)
}

/** Shows the names of the series above the chart, which begins below them. */
export function withLegend<C extends { grid?: object; series: readonly { name?: unknown }[] }>(chart: C) {
  const names = chart.series.map(({ name }) => String(name))
  return { ...chart, legend: {}, grid: { ...chart.grid, top: 52 + legendOverflow(names) } }
}
