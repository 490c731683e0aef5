/** The theme for charts, with the colours of tokens.css in light and dark mode. */
import { shallowRef } from 'vue'

function read() {
  const css = getComputedStyle(document.documentElement)
  const v = (name: string) => css.getPropertyValue(name).trim()
  const text = { color: v('--soft'), fontSize: 12, fontFamily: v('--font') }
  const value = { axisLabel: text, splitLine: { lineStyle: { color: v('--line') } }, nameTextStyle: text }
  return {
    color: [1, 2, 3, 4, 5, 6, 7, 8, 9, 10].map(n => v(`--chart-${n}`)),
    textStyle: text,
    grid: { left: 0, right: 0, top: 48, bottom: 0 },
    legend: { top: 0, left: 0, padding: 0, icon: 'circle', itemWidth: 8, itemHeight: 8, itemGap: 16, textStyle: { ...text, fontSize: 14 } },
    tooltip: { confine: true, borderWidth: 0, backgroundColor: v('--card'), textStyle: { ...text, color: v('--ink'), fontSize: 14 } },
    categoryAxis: { axisLine: { show: false }, axisTick: { show: false }, axisLabel: { ...text, interval: 0, rotate: 45 } },
    dataZoom: {
      top: 'bottom',
      height: 8,
      zoomLock: true,
      showDetail: false,
      showDataShadow: false,
      brushSelect: false,
      handleSize: 0,
      moveHandleSize: 0,
      borderColor: 'transparent',
      borderRadius: 4,
      backgroundColor: v('--well'),
      fillerColor: v('--accent-soft')
    },
    valueAxis: value,
    logAxis: value,
    bar: { barMaxWidth: 16, itemStyle: { borderRadius: [4, 4, 0, 0] }, label: { ...text, color: v('--ink') } },
    line: { symbol: 'circle', symbolSize: 8, lineStyle: { width: 3 } },
    title: {
      left: 'center',
      itemGap: 2,
      textStyle: { ...text, color: v('--ink'), fontSize: 28, fontWeight: 600 },
      subtextStyle: { ...text, fontSize: 14 }
    },
    pie: {
      center: ['50%', 126],
      radius: [84, 114],
      itemStyle: { borderColor: v('--card'), borderWidth: 3, borderRadius: 4 },
      label: { show: false }
    }
  }
}

export const chartTheme = shallowRef(read())

new MutationObserver(() => {
  chartTheme.value = read()
}).observe(document.documentElement, { attributeFilter: ['data-theme'] })
