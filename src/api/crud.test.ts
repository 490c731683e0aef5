/*
 * Checks how `crud` turns a scope, a record and an ID into the arguments of an endpoint, without
 * sending anything. The fake endpoints carry an address and, if they take two arguments, the mark
 * `isApart`, which is all that `crud` reads from them. Each call adds its arguments to one shared
 * list, which the tests compare in order and which is emptied after each test.
 */
import { afterEach, expect, test } from 'vitest'
import { combineFilters } from '@/utils/where'
import { crud } from './crud'
import type { AnyRecord } from './endpoint'

const given: unknown[][] = []
afterEach(() => given.splice(0))

const recordCall = async (...call: unknown[]) => {
  given.push(call)
  const answer: AnyRecord = { ID: '' }
  // An array with an `ID` passes both as a list and as a record, so one fake serves all actions.
  return Object.assign([], answer)
}
const createEndpoint = (address: string) => Object.assign((sent: object) => recordCall(sent), { address })
const createSplitEndpoint = (address: string) =>
  Object.assign((sent: object, place: object) => recordCall(sent, place), { address, isApart: true as const })

const at = { project: 'P', organisation: 'O', query: { Stage_ID: 'S' } }

test('the URLs determine whether records belong to the organisation, however their parameters are named', async () => {
  const office = crud(
    createEndpoint('/api/Orz/{ProjectID}/Unit'),
    createEndpoint('/api/Orz/{OrzID}/Unit'),
    createEndpoint('/api/Orz/{id}/Unit/{ID}'),
    createEndpoint('/api/Orz/{OrzID}/Unit/{unit}')
  )
  await office.list(at, { where: combineFilters() })
  await office.edit(at, 'r', { Name: 'N' })
  await office.remove(at, 'r')
  expect(office.ofOrganisation).toBe(true)
  expect(given).toEqual([[{ where: combineFilters(), ProjectID: 'O' }], [{ Name: 'N', id: 'O', ID: 'r' }], [{ OrzID: 'O', unit: 'r' }]])
})

test('the stage in a URL comes from the record, otherwise from the page, and flags come from the record', async () => {
  const cost = '/api/Pro/{id}/Cost/{Stage_ID}'
  const costs = crud(
    createSplitEndpoint(cost),
    createSplitEndpoint(`${cost}?linked={linked}`),
    createSplitEndpoint(`${cost}/{ID}?linked={linked}`),
    createEndpoint(`${cost}/{ID}`)
  )
  await costs.add(at, { linked: true })
  await costs.edit(at, 'r', { linked: false, Stage_ID: 'own' })
  await costs.remove(at, 'r')
  // The page's stage S is used unless the record names its own. A removal has no record, so it
  // falls back to S.
  expect(given).toEqual([
    [{ linked: true }, { id: 'P', Stage_ID: 'S', linked: true }],
    [
      { linked: false, Stage_ID: 'own' },
      { id: 'P', Stage_ID: 'own', ID: 'r', linked: false }
    ],
    [{ id: 'P', Stage_ID: 'S', ID: 'r' }]
  ])
})
