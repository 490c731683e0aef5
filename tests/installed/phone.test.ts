/** What only the installed app does: its requests, files and permissions go through Android. */
import { expect, inject, test } from 'vitest'
import { newPhonePage, tap } from '../login'
import { logInAndOpen } from '../records'
import { Phone } from './phone'

test('the app starts without the configuration of a push service', async () => {
  const phone = new Phone(inject('url'))
  const page = await newPhonePage(undefined, phone)
  await page.getByRole('button', { name: '登 录' }).waitFor()
  await expect.poll(() => phone.calls).toContain('SplashScreen.hide')
  expect(phone.crash).toBeUndefined()
})

test('a model opens', async () => {
  const page = await logInAndOpen('模型目录')
  await tap(page, 'main .card')
  await page.frameLocator('iframe').getByText('目录树').waitFor()
})
