/** The chart options of the dashboards. Shapes, colours and fonts come from the theme and the shared options. */
import { axisTooltip, categoryAxis, countAxis, moneyTooltip, sliderIfMany, withLegend } from '@/components/charts/options'
import { roundToCents, sumOf } from '@/entities/numbers'

type Row = Record<string, unknown>
const number = (value: unknown): number => Number(value ?? 0)
const tenThousands = { type: 'value', name: '金额(万)' }

/** Several series over the same categories. Without a legend, the chart has a smaller margin at the top. */
const over = (names: readonly string[], isCut = false) => ({
  grid: { top: 28 },
  ...sliderIfMany(names.length),
  tooltip: axisTooltip,
  xAxis: categoryAxis(names, isCut)
})

/** Money of site visas, from measured to paid. */
export function visa(rows: readonly Row[]) {
  const series = { 已支出: 'PaidAmount', 现场测算: 'VisaAmount', 施工方上报现场: 'ReportedAmount', 现场确认: 'ConfirmedAmount' }
  return withLegend({
    ...over(
      rows.map(({ Name }) => String(Name || '无类别')),
      true
    ),
    tooltip: moneyTooltip,
    yAxis: {
      ...tenThousands,
      axisLabel: { formatter: (value: number) => (value / 10_000).toLocaleString('zh-CN', { maximumFractionDigits: 4 }) }
    },
    series: Object.entries(series).map(([name, field]) => ({ type: 'bar', name, data: rows.map(row => row[field] || null) }))
  })
}

const item = '工程费用或名称'
export interface Costs {
  versionList: readonly { ID: string; Name: string }[]
  /** Each cost with its amount in 万元 under every version's ID. */
  dataList: readonly Row[]
}

/** Each version of the cost as a stacked bar of its items. */
export const diaStacking = ({ versionList, dataList }: Costs) =>
  withLegend({
    ...over(
      versionList.map(({ Name }) => Name),
      true
    ),
    yAxis: tenThousands,
    series: [
      ...dataList.map(row => ({
        type: 'bar',
        stack: 'costs',
        name: String(row[item] ?? ''),
        data: versionList.map(({ ID }) => roundToCents(number(row[ID])))
      })),
      {
        type: 'line',
        name: '总和',
        data: versionList.map(({ ID }) => sumOf(dataList.map(row => row[ID])))
      }
    ]
  })

/** Each cost through all versions. The first estimate is shown as bars. */
export function moreLineChart({ versionList, dataList }: Costs) {
  const estimate = '投资估算'
  const nameOf = (name: string) => (name === '项目建议书投资估算编审' ? estimate : name)
  return withLegend({
    ...over(dataList.map(row => String(row[item] ?? ''))),
    yAxis: { ...countAxis, ...tenThousands },
    series: versionList.map(({ ID, Name }) => ({
      type: nameOf(Name) === estimate ? 'bar' : 'line',
      name: nameOf(Name),
      data: dataList.map(row => roundToCents(number(row[ID])))
    }))
  })
}

/** The estimated investment by year. */
export function tzestimate(list: readonly { Item: string; Value: unknown }[]) {
  const sorted = list.toSorted((a, b) => Number(a.Item) - Number(b.Item))
  const data = sorted.map(({ Value }) => number(Value))
  return {
    ...over(
      sorted.map(({ Item }) => Item),
      true
    ),
    tooltip: { ...axisTooltip, formatter: ([{ value }]: [{ value: number }]) => `金额:${value}` },
    yAxis: tenThousands,
    series: [
      { type: 'bar', data },
      { type: 'line', data }
    ]
  }
}

export const lineChart = (figures: readonly { Key: string; Count: number }[]) => ({
  grid: { top: 16 },
  ...sliderIfMany(figures.length),
  xAxis: categoryAxis(figures.map(({ Key }) => Key || '其他')),
  yAxis: countAxis,
  series: { type: 'line', data: figures.map(({ Count }) => Count) }
})

const stages = ['前期策划', '方案设计', '扩初设计', '施工图设计', '施工阶段']
export const bidState = (rows: readonly { Key: number; StartCount: number; EndCount: number; NoStartCount: number }[]) =>
  withLegend({
    ...over(rows.map(({ Key }) => stages[Key] ?? '其他')),
    yAxis: countAxis,
    series: Object.entries({ 已启动: 'StartCount', 已结束: 'EndCount', 未开始: 'NoStartCount' } as const).map(([name, field]) => ({
      type: 'line',
      name,
      data: rows.map(row => row[field])
    }))
  })
