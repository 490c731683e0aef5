/*
 * Enters an organisation with a stubbed server and asks for a menu entry while the menu is still
 * on its way.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { chooseOrganisation } from '@/store/currentScope'
import { baseUrl, mode, orzCurrentUser, orzSetting, userMenuKeys } from '@/store/keys'
import { setSession } from '@/utils/request'
import { enterOrganisation, officeEntry } from './organisation'

afterEach(() => {
  vi.unstubAllGlobals()
  chooseOrganisation(undefined)
  for (const key of [baseUrl, mode, orzCurrentUser, orzSetting, userMenuKeys]) key.remove()
})

test('a list that is opened before the menu is loaded waits for its entry, also if the settings fail to load', async () => {
  // `officeEntry` searches from the end, so the three later entries must be passed over: O or _
  // follows the name in two, and one has no URL.
  const WorkNavList = ['LaborCostSummary', 'LaborCostSummaryOld', 'LaborCostSummary_hw', null].map(Url => ({ ID: Url, Url }))
  setSession({ baseUrl: () => baseUrl.value, token: () => '', onExpired: () => true })
  vi.stubGlobal('fetch', async ({ url }: Request) => {
    // The other parts fail at once, well before the menu arrives after 50 ms.
    if (!url.includes('UserMenuKeys')) return Response.json({}, { status: 500 })
    await new Promise(done => setTimeout(done, 50))
    return Response.json({ WorkNavList })
  })
  baseUrl.value = 'https://site.example.com'
  mode.value = 'OA'
  // The failed parts reject this promise; the menu load carries on regardless.
  enterOrganisation({ ID: 'firm', Name: '岩帆' }).catch(() => {})
  // Proves that the menu is still pending, so the next call really has to wait.
  expect(userMenuKeys.value).toBeUndefined()
  expect(await officeEntry('LaborCostSummary')).toMatchObject({ ID: 'LaborCostSummary' })
})
