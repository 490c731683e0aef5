/*
 * Checks `findCreated` with one stored row that matches a lost request, and with variants that
 * differ from it in one respect.
 */
import { expect, test } from 'vitest'
import { findCreated } from './created'

test('only a record with all values of the lost request counts as created by it', () => {
  const [task, other] = ['6a8baab4-eee3-4b2d-8ba6-8a866749c411', '7878116b-64a3-42e5-8a8d-21c39cb32469']
  const creator = (UserID: string) => ({ CreatedUserInfo: JSON.stringify({ UserID, UserName: '陈思远' }) })
  // The `ID` is the parent's and isn't compared, and the empty `AnnexFile` matches a row without
  // that field.
  const reply = {
    ID: task,
    Content: '收到',
    AnnexFile: '[]',
    EndDate: '2027-01-05',
    Reminder: '2027-01-04 09:00',
    ProjectOther: { ID: task }
  }
  // The formats differ from those sent: `2027-01-05` must match as the start of `2027-01-05
  // 00:00:00.000`.
  const times = { CreatedTime: '2027-01-03T08:30:12.337', EndDate: '2027-01-05T00:00:00.000', Reminder: '2027-01-04T09:00:00' }
  const stored = { ID: '1', Content: '收到', ProjectOther_ID: task, ...times, ...creator('u1') }
  const find = (change: object) => findCreated({ data: [{ ...stored, ...change }] }, reply, '2027-01-03 08:30', 'u1')
  expect(find({})).toEqual(stored)
  const others = [
    { ProjectOther_ID: other },
    { Content: '已收到' },
    { EndDate: '2027-01-06T00:00:00' },
    { CreatedTime: '2027-01-03T08:29:59' },
    { Revision: 'a1' },
    creator('u2')
  ]
  // One deviation is enough to rule a row out: 08:29:59, for example, is before the start at
  // 08:30.
  expect(others.map(find)).toEqual(others.map(() => undefined))
})
