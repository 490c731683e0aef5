/*
 * Checks the text that `describeChart` makes of a chart with axes and of a pie without them.
 */
import { expect, test } from 'vitest'
import { bar, describeChart, moneyAxis } from './options'

test('a chart is described by the names and values of its series, without those that are missing', () => {
  const contracts = {
    xAxis: { data: ['幕墙工程', '监理服务'] },
    yAxis: moneyAxis(100),
    series: [
      { name: '合同', data: [54_200_000, 6_180_000] },
      { name: '变更', data: [bar(856_360), bar(0)] },
      { name: '补充协议', data: [null, null] }
    ]
  }
  // The axis formatter turns 54,200,000 into 5420万元. `bar(0)` is `null` and is skipped; a series
  // with nothing left reads 无数据.
  expect(describeChart(contracts)).toBe('合同：幕墙工程 5420万元，监理服务 618万元。变更：幕墙工程 85.636万元。补充协议：无数据')
  // Without axes, the name comes from the point itself and the number stays plain.
  expect(describeChart({ series: [{ type: 'pie', data: [{ name: '在场', value: 3 }] }] })).toBe('在场 3')
})
