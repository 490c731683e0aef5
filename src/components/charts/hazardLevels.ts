import type { Figure } from '@/api/endpoint'
import { axisTooltip, categoryAxis, countAxis } from './options'

const colours = { 重大危险源: 'var(--s4)', 较大危险源: 'var(--chart-3)', 一般危险源: 'var(--chart-8)', 受控危险源: 'var(--chart-1)' }
const withoutHazard = '未关联危险源'

/** Chart options: number of issues by hazard level. Issues without a hazard have a bar of their own, if there are any. */
export function hazardLevels(figures: readonly Figure[] = []) {
  const countOf = (level: string) => figures.find(({ Key }) => Key === level)?.Count ?? 0
  const bars = [...Object.entries(colours), ...(countOf(withoutHazard) ? [[withoutHazard, 'var(--chart-6)'] as const] : [])]
  return {
    grid: { top: 24 },
    tooltip: axisTooltip,
    xAxis: categoryAxis(bars.map(([level]) => level)),
    yAxis: countAxis,
    series: {
      type: 'bar',
      barWidth: 20,
      // ECharts can't lighten a colour that is a variable.
      emphasis: { disabled: true },
      label: { show: true, position: 'top' },
      data: bars.map(([level, color]) => ({ value: countOf(level), itemStyle: { color } }))
    }
  }
}
