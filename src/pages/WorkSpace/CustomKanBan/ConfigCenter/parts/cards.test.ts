/*
 * Checks that the payment and issue cards load an empty list when the server's rows hold only
 * zeros. The second half proves that the same cards do return data once a figure is above zero.
 */
import { expect, test, vi } from 'vitest'
import { setSession } from '@/utils/request'
import { cards } from './cards'

test.each([
  ['payments', 23, { Name: '施工总承包', ContractAmount: 0 }],
  ['issues', 31, { Key: '危险源总数', Count: 0 }]
])('the card of %s shows that a new project has no data, instead of a chart of zeros', async (_, number, zeros) => {
  let rows: object[] = [zeros]
  vi.stubGlobal('fetch', async () => new Response(JSON.stringify(rows)))
  setSession({ baseUrl: () => 'http://server', token: () => '', onExpired: () => false })
  const load = () => cards[number]?.load({ project: 'p', name: '', settings: {} })
  expect(await load()).toEqual([])
  // The stubbed `fetch` reads `rows` at each call, so reassigning it changes the next response.
  rows = [{ ...zeros, ContractAmount: 5, Count: 1 }]
  expect(await load()).not.toEqual([])
  vi.unstubAllGlobals()
})
