import { afterEach, expect } from 'vitest'
import { phones, unsafeWrites } from './browser'

/** After a failed test, logs what its pages show and the last taps, for runs on other machines. */
afterEach(async ({ task }) => {
  if (task.result?.state !== 'fail') return
  for (const phone of phones) {
    const taps = await phone.evaluate(() => (window as unknown as { tapped: string[] }).tapped.slice(-8))
    console.error(phone.url(), taps, (await phone.innerText('body')).slice(-1500).replaceAll('\n', ' '))
  }
})

afterEach(() => expect(unsafeWrites.splice(0)).toEqual([]))
