/*
 * Follows one stored watermark through two days on a fake clock. The steps share the stored state
 * and build on each other: first the lines are kept, then the panel, then time passes.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { keepLines, keepWatermark, lineOf, linesOf, newLines, renewedLines, summary, watermarkOf } from './settings'

afterEach(() => vi.useRealTimers())

test('a watermark is valid for its project for a day, and the next one keeps its lines except time and weather', () => {
  vi.useFakeTimers({ now: new Date('2027-01-01T17:30:00') })
  const lines = newLines('临溪新城文化艺术中心').map(line => ({
    ...line,
    value: { 施工区域: '四层北侧', 天气: '晴' }[line.name] ?? line.value
  }))
  keepLines('one', lines)
  expect(watermarkOf('one'), 'its image is not uploaded yet').toBeUndefined()
  keepWatermark(summary(lines, { FileID: 'panel', FileName: 'water', Suffix: '.jpg' }))
  expect(watermarkOf('one')?.Watermarking[0]?.FileID).toBe('panel')
  expect(watermarkOf('two')).toBeUndefined()

  // The kept time is still 17:30, the current minute, so there is nothing to renew.
  expect(renewedLines('one')).toBeUndefined()
  vi.setSystemTime(new Date('2027-01-01T17:45:00'))
  expect(lineOf(renewedLines('one') ?? [], '拍摄时间')?.value, 'photos of the next record').toBe('2027-01-01 17:45')

  vi.setSystemTime(new Date('2027-01-02T08:05:00'))
  expect(watermarkOf('one')).toBeUndefined()
  const next = linesOf('one') ?? []
  expect(['施工区域', '拍摄时间', '天气'].map(name => lineOf(next, name)?.value)).toEqual(['四层北侧', '2027-01-02 08:05', ''])
  // Keeping lines sets the stored day to today, which would make yesterday's panel valid again if
  // `keepLines` didn't remove it first.
  keepLines('one', next)
  expect(watermarkOf('one'), 'not the image of the day before').toBeUndefined()
})
