import '../testing'
import { beforeAll, expect, test } from 'vitest'
import { seed } from '../seeds'
import { type Caller, startServer } from '../testing'
import { areas } from '.'

type Stored = Record<string, unknown> & { ID: string }

let admin: Caller
beforeAll(async () => {
  seed()
  admin = await (await startServer()).logIn('admin')
})

/** Returns the names of a record's nested records: saving depends on them. */
const describeShape = (record: Stored) =>
  Object.keys(record)
    .filter(name => record[name] instanceof Object)
    .join()

/** Returns one record of each kind that the user can read, by URL. */
async function fetchSamples(): Promise<Map<string, Stored>> {
  const found = new Map<string, Stored>()
  for (const { address, rows, rules } of areas) {
    const [entity, family = 'Pro'] = address.split('/').toReversed()
    const kinds = new Set<string>()
    for (const { ID } of rules.readOnly ? [] : (rows?.all() ?? [])) {
      const path = `/api/${family}/${rows?.scopeOf(ID)}/${entity}/${ID}`
      const { status, data } = await admin.call<Stored>('GET', path)
      if (status !== 200 || data.ID !== ID || kinds.has(describeShape(data))) continue
      kinds.add(describeShape(data))
      found.set(path, data)
    }
  }
  return found
}

/** Whether the server sets the field on each save. */
const isOwn = (name: string) => /^(Revision|UpdatedTime|UpdatedUserInfo)$/.test(name)
const omitOwnFields = (record: Stored): Stored => JSON.parse(JSON.stringify(record, (name, value) => (isOwn(name) ? undefined : value)))

/** Why some records can't be saved: their approval, another author, or the time. */
const refusals = /^(该数据正在审批中|该数据已审核|只能修改|只能删除自己|当前节点不能修改|不在签到时间)/

test('saving a record without changes keeps all its values', async () => {
  const records = await fetchSamples()
  expect(records.size).not.toBe(0)
  for (const [path, record] of records) {
    const { status, data } = await admin.call<{ Message?: string }>('PUT', path, omitOwnFields(record))
    if (status !== 200) {
      expect.soft(data.Message, path).toMatch(refusals)
      continue
    }
    const expected = omitOwnFields(record)
    expect.soft(omitOwnFields(await admin.get(path)), path).toMatchObject(expected)
  }
})
