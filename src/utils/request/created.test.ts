import { expect, test } from 'vitest'
import { findCreated } from './created'

test('only a record with all values of the lost request counts as created by it', () => {
  const [task, other] = ['6a8baab4-eee3-4b2d-8ba6-8a866749c411', '7878116b-64a3-42e5-8a8d-21c39cb32469']
  const reply = { Content: '收到', AnnexFile: '[]', EndDate: '2027-01-05', ProjectOther: { ID: task } }
  const stored = { ID: '1', CreatedTime: '2027-01-03T08:30:12', Content: '收到', EndDate: '2027-01-05T00:00:00', ProjectOther_ID: task }
  const find = (change: object) => findCreated({ data: [{ ...stored, ...change }] }, reply, '2027-01-03 08:30')
  expect(find({})).toEqual(stored)
  const others = [
    { ProjectOther_ID: other },
    { Content: '已收到' },
    { EndDate: '2027-01-06T00:00:00' },
    { CreatedTime: '2027-01-03T08:29:59' },
    { Revision: 'a1' }
  ]
  expect(others.map(find)).toEqual(others.map(() => undefined))
})
