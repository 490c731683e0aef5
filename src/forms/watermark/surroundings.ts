import { getProjectInfo } from '@/api/ProjectBasic'
import { $tip } from '@/common/tip'
import { fetchAddress, fetchWeather, hasMapService, locateDevice } from '@/runtime/location'
import { type Line, lineOf } from './settings'

/** Returns the phone's position. Shows a message if it isn't available. */
async function fetchOwnAddress() {
  const position = await locateDevice().catch((error: Error) => $tip.toast(error.message))
  return position && fetchAddress(position).catch(() => undefined)
}

/** Fills in the project's name, the address and the weather. Lines that the user edits meanwhile stay unchanged. */
export async function lookAround(lines: Line[], ProjectInfo_ID: string): Promise<void> {
  async function fill(name: string, found: Promise<unknown>) {
    const value = await found.catch(() => undefined)
    const line = lineOf(lines, name)
    if (line && !line.value) line.value = String(value ?? '')
  }
  if (!lineOf(lines, '项目名称')?.value) {
    void fill(
      '项目名称',
      getProjectInfo({ ProjectInfo_ID }, { quiet: true }).then(({ Name }) => Name)
    )
  }
  if (!hasMapService) return
  const address = await fetchOwnAddress()
  await Promise.all([fill('地点', Promise.resolve(address && address.city + address.district)), fill('天气', fetchWeather(address?.code))])
}
