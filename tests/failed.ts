import { afterEach } from 'vitest'
import { phones } from './browser'

/** A test that has failed tells what its phones show and what was tapped last: on another machine nobody can look. */
afterEach(async ({ task }) => {
  if (task.result?.state !== 'fail') return
  for (const phone of phones) {
    const taps = await phone.evaluate(() => (window as unknown as { tapped: string[] }).tapped.slice(-8))
    console.error(phone.url(), taps, (await phone.innerText('body')).slice(-1500).replaceAll('\n', ' '))
  }
})
