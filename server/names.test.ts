/*
 * Checks that names copied between records stay current, against a server with seeded data. The
 * first two tests search the list responses that `readAll` collects as the admin, while the last
 * one works on the tables directly. All tests share one server, so the names changed by the first
 * are still in effect in the second.
 */
import { beforeAll, expect, test } from 'vitest'
import { type Caller, startServer } from './testing'
import { runInTransaction } from './transaction'

let admin: Caller
let server: Awaited<ReturnType<typeof startServer>>
beforeAll(async () => {
  const { seed } = await import('./seeds')
  seed()
  server = await startServer()
  admin = await server.logIn('admin')
})

/** Returns the responses of all lists as text, including computed fields. */
async function readAll(): Promise<string> {
  const { areas } = await import('./areas')
  const { db } = await import('./database')
  const scopes = db.all("select distinct scope from record where scope <> ''").map(({ scope }) => String(scope))
  // Keeps one project ID per `ProjectType`, the last one found, so that each type is covered
  // without requesting every project.
  const projects = new Map(server.people.projects.all(admin.OrzID).map(({ ProjectType, ID }) => [ProjectType, ID]))
  const answers: string[] = []
  const read = async (address: string, scope: string, part = '') => {
    const [family, name] = address.includes('/') ? address.split('/') : ['Pro', address]
    const path = `/api/${family}/${scope}/${name}${part}?orzID=${admin.OrzID}&projectID=${scope}`
    // An empty scope leaves two slashes in a row, which are reduced to one.
    const { status, data } = await admin.call('GET', path.replace('//', '/'))
    // Any other status is skipped, so an action that rejects these general parameters doesn't fail
    // the test.
    if (status === 200) answers.push(JSON.stringify(data))
  }
  for (const { address, rows, actions } of areas) {
    for (const scope of scopes) if (rows?.all(scope).length) await read(address, scope)
    // Takes only GET actions without a "{" placeholder, since there is no value to fill in. "GET
    // x" is requested as "/x".
    for (const action of Object.keys(actions).filter(action => /^GET [^{]+$/.test(action)))
      for (const scope of ['', admin.OrzID, ...projects.values()]) await read(address, scope, `/${action.slice(4)}`)
  }
  // JSON escapes line breaks inside strings, so each line is one complete answer and can be split
  // off and parsed again.
  return answers.join('\n')
}

/** Fields with names that users have typed, or that don't change after an approval. */
const own = ['CheckUserName', 'Construction', 'Examiner', 'FileName', 'Payer', 'PaymentUnit', 'ShowValue', 'SupervisionUnitUser', 'Value']

test('after a user, customer or project is renamed, all lists show the new name', async () => {
  const renamed = [
    ['User', 'UserName', '王建国', '王改名'],
    ['OrzCommissionedUnit', 'Name', '滨江科创园区开发有限公司', '滨江科创集团'],
    ['ProjectInfo', 'Name', '滨江科创中心一期全过程造价控制', '滨江科创中心造价控制']
  ] as const
  for (const [entity, field, name, newName] of renamed) {
    const rows = server.rows.table(entity)
    rows.update(rows.all().find(row => row[field] === name)?.ID ?? '', { [field]: newName })
  }

  const answers = await readAll()
  const fieldsWith = (name: string) => {
    // Allows backslashes before the quotes, to find names in JSON text that is itself a string in
    // the response, such as \"UserName\":\"王改名\".
    const found = answers.matchAll(new RegExp(`(\\w+)\\\\*":\\\\*"${name}\\\\*"`, 'g'))
    return [...new Set([...found].map(([, field = '']) => field))]
  }
  for (const [, , name, newName] of renamed) {
    expect(fieldsWith(name).filter(field => !own.includes(field))).toEqual([])
    // Without this, the check above would also pass if no list contained the record at all.
    expect(fieldsWith(newName)).not.toHaveLength(0)
  }
  expect(fieldsWith('王改名')).toEqual(expect.arrayContaining(['UserName', 'AdminName', 'Supervisor', 'FromUserName']))
})

/** Fields that endpoints return in different formats, or of records that have the same ID as their project. */
const twofold = /^(Recipients|ReceivedAmountRatio|Revision|AuditStatus|(Created|Updated)\w+)$/

test('a record has the same values in all responses, including those of other records that contain it', async () => {
  const known = new Map<string, Set<string>>()
  function visit(value: unknown): void {
    if (!(value instanceof Object)) return
    const { ID } = value as { ID?: unknown }
    for (const [field, held] of Object.entries(value)) {
      // Only plain values are compared; nested objects and arrays are visited as possible records
      // of their own. A field that is missing from one response is no conflict.
      if (held instanceof Object) visit(held)
      else if (ID && field !== 'ID' && !twofold.test(field)) {
        const key = `${ID} ${field}`
        known.set(key, (known.get(key) ?? new Set()).add(JSON.stringify(held)))
      }
    }
  }
  for (const answer of (await readAll()).split('\n')) visit(JSON.parse(answer))
  // A conflict is reported as ID, field and the differing values, so that a failure shows where to
  // look.
  expect([...known].filter(([, values]) => values.size > 1).map(([key, values]) => `${key}: ${[...values].join(' ')}`)).toEqual([])
})

test('records keep the last name of a deleted customer', () => {
  const { newID, table } = server.rows
  const [unit, visit] = [newID(), newID()]
  const [units, visits] = [table('OrzCommissionedUnit'), table('OrzCustomerVisitRecord')]
  units.insert('', { ID: unit, Name: '城建集团' })
  visits.insert('', { ID: visit, CustomerUnit: unit, CustomerUnitName: '城建集团' })
  // The visit is stored with the first name and never updated itself, so only the rename can
  // account for the new one.
  units.update(unit, { Name: '城建控股' })
  units.remove(unit)
  // A failed request makes the server read the records from the database again, as after a restart.
  const fail = () => {
    visits.update(visit, { Remark: '未保存' })
    units.insert('', { ID: newID(), Name: '未保存' })
    throw new Error('失败')
  }
  expect(() => runInTransaction(fail)).toThrow('失败')
  // The missing `Remark` shows that the failed update was undone, and the name is the customer's
  // last one although the customer no longer exists.
  expect(visits.find(visit)).toEqual({ ID: visit, CustomerUnit: unit, CustomerUnitName: '城建控股' })
})
