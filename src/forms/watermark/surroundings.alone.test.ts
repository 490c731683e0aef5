/*
 * Runs `lookAround` on new lines, with the location module replaced by fixed answers. The mocked
 * weather depends on whether a district code arrives, so it also reveals whether the address was
 * found.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { dialogState } from '@/runtime/dialogs'
import * as location from '@/runtime/location'
import { lineOf, newLines } from './settings'
import { lookAround } from './surroundings'

vi.mock('@/runtime/location', () => ({
  hasMapService: true,
  locateDevice: vi.fn(async () => ({ longitude: 116.4, latitude: 39.9 })),
  fetchAddress: async () => ({ city: '临溪市', district: '新城区', code: '110101' }),
  fetchWeather: async (code = '') => (code ? '多云27℃' : '晴31℃')
}))
afterEach(() => vi.useRealTimers())

const told = (lines: ReturnType<typeof newLines>) => ['地点', '天气'].map(name => lineOf(lines, name)?.value)

test('place and weather are filled in, but never replace typed text', async () => {
  const lines = newLines('临溪新城文化艺术中心')
  // Not awaited yet, so that the place is typed during the lookup. The later fill then finds a
  // value and leaves it.
  const looking = lookAround(lines, 'P1')
  const place = lineOf(lines, '地点')
  if (place) place.value = '3号楼屋面'
  await looking
  expect(told(lines)).toEqual(['3号楼屋面', '多云27℃'])
})

test('if the user denies access to the position, a message says so, and the weather is still filled in', async () => {
  vi.useFakeTimers()
  vi.mocked(location.locateDevice).mockRejectedValueOnce(new Error('访问位置被拒绝'))
  const lines = newLines('临溪新城文化艺术中心')
  await lookAround(lines, 'P1')
  // Without a position there is no address, so the weather is requested without a code and the
  // mock answers 晴31℃.
  expect(told(lines)).toEqual(['', '晴31℃'])
  vi.advanceTimersByTime(500)
  expect(dialogState.message?.text).toBe('访问位置被拒绝')
})
