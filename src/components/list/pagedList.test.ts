/*
 * Tests `usePagedList` with a page size of four against a simulated server, whose rows and
 * failures the tests change between calls. Most tests load with `reload`, alter the server, and
 * then call `more` or `reload(true)`, which must merge what they receive with the rows already
 * held. Each later page is requested from the last loaded row on, one row longer than a page, so
 * that this overlap shows whether rows have moved.
 */
import { expect, test } from 'vitest'
import { ApiError } from '@/utils/request'
import { usePagedList } from './pagedList'

const numbers = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, i) => ({ ID: String(from + i) }))
const ids = ({ rows }: { rows: readonly { ID: string }[] }) => rows.map(({ ID }) => Number(ID))

/** Simulates a server list, which can change between requests. A response contains at most six rows. */
function serve(held: { ID: string }[], pagesCount = true) {
  // `asked` counts requests, also those that fail.
  const server = { held, fails: false, isDeleted: false, asked: 0 }
  const list = usePagedList(async ({ take, skip }) => {
    // The rows are picked before the `await`, so a response shows the server as it was when the
    // request was sent.
    const answer = pagesCount ? server.held.slice(skip, skip + Math.min(take, 6)) : server.held
    server.asked++
    await Promise.resolve()
    if (server.fails) throw new Error('offline')
    if (server.isDeleted) throw new ApiError('', 404)
    return answer
  }, 4)
  return { server, list }
}

// After the four additions, `more` asks for five rows from index 3 and gets 104, 1, 2, 3, 4. None
// is new, so it goes on at index 8 and gets 5 to 9.
test('all other rows are still loaded if rows are added or removed between two pages', async () => {
  const { server, list } = serve(numbers(1, 10))
  await list.reload()
  server.held = [...numbers(101, 104), ...server.held]
  await list.more()
  expect(ids(list)).toEqual([1, 2, 3, 4, 5, 6, 7, 8, 9])

  // Row 2 no longer matches the filter, so the rows after it have moved up.
  server.held = server.held.filter(({ ID }) => ID !== '2')
  await list.refetch(
    ({ ID }) => ID === '2',
    async () => []
  )
  while (list.state === 'more') await list.more()
  expect(ids(list)).toEqual([1, 3, 4, 5, 6, 7, 8, 9, 10])

  // A refresh keeps the number of loaded rows, as far as the server's page size allows.
  await list.reload(true)
  expect(ids(list)).toEqual([101, 102, 103, 104, 1, 3])
  await list.more()
  await list.more()
  expect(ids(list)).toEqual([101, 102, 103, 104, 1, 3, 4, 5, 6, 7, 8, 9, 10])
})

test('a refresh only renders the pages that have changed, so that the scroll position stays', async () => {
  const { server, list } = serve(numbers(1, 6))
  await list.reload()
  await list.more()
  const [, second] = list.pages
  // The clone has new row objects, so the second page can only be recognised by its content.
  server.held = structuredClone(server.held.slice(1))
  await list.reload(true)
  expect(list.pages.map(page => page.length)).toEqual([3, 2])
  expect(list.pages[1]).toBe(second)
})

// From index 3, the server now sends 6 to 10. No loaded row is among them, so the list reloads
// instead of appending them, which would lose 5.
test('no row is skipped if earlier ones have left the list on the server', async () => {
  const { server, list } = serve(numbers(1, 12))
  await list.reload()
  server.held = server.held.filter(({ ID }) => ID !== '2' && ID !== '3')
  while (list.state !== 'end') await list.more()
  expect(ids(list)).toEqual([1, 4, 5, 6, 7, 8, 9, 10, 11, 12])
})

test('rows without an ID are all listed', async () => {
  const named = numbers(1, 6).map(({ ID }) => ({ ID: '', Name: ID }))
  const { list } = serve(named)
  await list.reload()
  await list.more()
  expect(list.rows).toMatchObject(named.map(({ Name }) => ({ Name })))
  expect(new Set(ids(list)).size).toBe(6)
})

test('the user can reach the end of the list while it is reloading', async () => {
  const { server, list } = serve(numbers(1, 6))
  await list.reload()
  server.held = numbers(11, 16)
  const refreshed = list.reload(true)
  // Returns without a request, because the refresh is still running.
  await list.more()
  expect(await refreshed).toBe(true)
  expect(ids(list)).toEqual([11, 12, 13, 14])

  server.fails = true
  expect(await list.reload(true)).toBe(false)
  expect(ids(list)).toEqual([11, 12, 13, 14])
  server.fails = false
  await list.more()
  expect(list.state).toBe('end')
  expect(ids(list)).toHaveLength(6)

  // The record to which the rows belong.
  server.isDeleted = true
  await list.reload(true)
  expect([list.state, list.rows]).toEqual(['missing', []])
})

test.each([
  [4, 'with'],
  [9, 'with'],
  [4, 'without']
])('a list of %i rows %s IDs ends even if the server ignores pagination', async (length, has) => {
  const rows = numbers(1, length).map(({ ID }) => ({ ID: has === 'with' ? ID : '', Name: ID }))
  const { server, list } = serve(rows, false)
  await list.reload()
  // The limit makes the test fail instead of hang if `more` never reaches the end.
  while (list.state === 'more' && server.asked < 9) await list.more()
  expect(list.rows).toHaveLength(length)
  expect(server.asked).toBeLessThan(4)
})

test('a list that sends its number of rows is complete, whatever the server’s page size is', async () => {
  const all = numbers(1, 7)
  // Without `count`, the first response would end the list, as three rows are fewer than the four
  // requested.
  const list = usePagedList(async ({ take, skip }) => ({ data: all.slice(skip, skip + Math.min(take, 3)), count: all.length }), 4)
  await list.reload()
  while (list.state === 'more') await list.more()
  expect(ids(list)).toEqual([1, 2, 3, 4, 5, 6, 7])
})
