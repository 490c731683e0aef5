import { getProjectInfo } from '@/api/ProjectBasic'
import { $tip } from '@/common/tip'
import { addressAt, devicePosition, hasMapService, weatherIn } from '@/runtime/location'
import { type Line, lineOf } from './settings'

/** Where the phone is. The user is told why that can't be had. */
async function here() {
  const position = await devicePosition().catch((error: Error) => $tip.toast(error.message))
  return position && addressAt(position).catch(() => undefined)
}

/** Fills in what can be found out: the project's name, the place and the weather. What the user types meanwhile stays. */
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
  const address = await here()
  await Promise.all([fill('地点', Promise.resolve(address && address.city + address.district)), fill('天气', weatherIn(address?.code))])
}
