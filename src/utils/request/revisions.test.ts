/*
 * Checks which revision a write names, how responses move it on, and which writes are reported for
 * naming no state. The tests share the module's maps, and the first leaves `r1` leading to no
 * revision, so the second uses `a1`.
 */
import { expect, test, vi } from 'vitest'
import { basedOn, forgetRevisions, nameRevision, rememberRevised, reportBlindWrite } from './revisions'

const ID = '10000000-0000-0000-0000-000000000001'
const child = '10000000-0000-0000-0000-000000000002'
/**
 * The last GUID in the path decides the record: here `ID`, although `child` comes earlier.
 */
const finish = `/api/Pro/${child}/ProjectOther/${ID}/Finish?x=1`

test("a write names the revision that the user has seen, and the user's own writes are no conflict", async () => {
  const record = { ID, Revision: 'r1' }
  const name = (url = finish, body?: unknown) => nameRevision(url, body)
  expect(name().BaseRevision).toBeUndefined()
  await basedOn(record, async () => {
    expect(name().BaseRevision).toBe('r1')
    expect(name('/api/SystemWorkFlowInstance', { PrimaryKeyValue: ID }).BaseRevision).toBe('r1')
    expect(name(`${finish.replace('?x=1', '')}/${child}`).BaseRevision, 'the write is about another record').toBeUndefined()
    name().accept({ ID, Revision: 'r2' })
    expect(name().BaseRevision).toBe('r2')
    // Going back to `r1` stores r2 → r1 and has to delete r1 → r2, or `latest` would never end.
    name().accept({ ID, Revision: 'r1' })
    expect(name().BaseRevision).toBe('r1')
    // Without a revision in the response, the new one is unknown. The next write names none, as
    // `r1` could be outdated by the user's own write.
    name().accept(undefined)
    expect(name().BaseRevision).toBeUndefined()
  })
  const others = { ID, Revision: 'r3' }
  await basedOn(others, async () => expect(name().BaseRevision).toBe('r3'))
})

test('rows of a list name their own revisions', () => {
  // The second row has no revision: its `BaseRevision` is undefined, which `toEqual` ignores, and
  // `accept` skips it.
  const send = () => nameRevision('', [{ ID, Revision: 'a1' }, { ID: child }])
  expect(send().body).toEqual([{ ID, BaseRevision: 'a1' }, { ID: child }])
  send().accept([{ ID, Revision: 'a2' }])
  expect(send().body).toEqual([{ ID, BaseRevision: 'a2' }, { ID: child }])
})

test('a write that names no state of its record is reported', () => {
  const report = vi.spyOn(console, 'error').mockReturnValue()
  const isReported = (method: string, url: string, body?: unknown) => {
    report.mockClear()
    reportBlindWrite(method, url, undefined, body)
    return report.mock.calls.length > 0
  }
  // The rows are two levels below the response, the deepest that is read. `child` has no revision,
  // so writes to it aren't reported.
  rememberRevised({ data: [{ ID, Revision: 'r1' }, { ID: child }] })
  const list = `/api/Pro/${child}/ProjectOther`
  const record = `${list}/${ID}`
  // Naming a state is enough, whatever its value: an empty `Neighbour_ID` and a `SeenState` of 0
  // pass. In a list, one known row without it makes the write blind.
  const cases: [isBlind: boolean, method: string, url: string, body?: unknown][] = [
    [true, 'DELETE', record],
    [true, 'POST', `${record}/Finish`, { Title: '' }],
    [true, 'PUT', list, { ID }],
    [true, 'PUT', list, [{ ID: child }, { ID }]],
    [false, 'PUT', list, [{ ID, BaseRevision: 'r1' }]],
    [false, 'DELETE', `${record}?BaseRevision=r1`],
    [false, 'POST', `${record}/MoveUpDown/1?Neighbour_ID=`],
    [false, 'PUT', `${record}/Circulate`, { SeenState: 0 }],
    [false, 'DELETE', `${list}/${child}`],
    // The parent of the new record
    [false, 'POST', list, { ID }]
  ]
  for (const [isBlind, ...write] of cases) expect(isReported(...write), JSON.stringify(write)).toBe(isBlind)
  forgetRevisions()
  expect(isReported('DELETE', record), 'after a logout').toBe(false)
  report.mockRestore()
})
