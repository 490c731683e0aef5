/*
 * Checks the two-level safety budget over HTTP with two projects, so that links across projects
 * can be tried as well. Main items and items are created first; the later steps spend on one item,
 * save it from an outdated state and finally delete its main item.
 */
import { expect, test } from 'vitest'
import { startServer } from '../../testing'

interface Saved {
  ID: string
  Name: string
  [field: string]: unknown
}

const project = '41111111-2222-4333-8444-555555555555'

test('items belong to a main item and are deleted with it, and the server calculates their sums', async () => {
  const { addProject, logIn } = await startServer()
  const admin = await logIn('admin')
  for (const ID of [project, '51111111-2222-4333-8444-555555555555']) addProject(ID)
  const plan = `/api/Pro/${project}/SafetyFundPlan`
  const add = async (record: object, address = plan) => (await admin.call<Saved>('POST', address, record)).data
  const names = async () => (await admin.get<Saved[]>(plan)).map(({ Name }) => Name)

  const main = await add({ Name: '消防设施' })
  const other = await add({ Name: '临时用电' })
  // Count and price are sent as text and the sum is wrong on purpose: the server must store 3 ×
  // 19.9 = 59.7 and not 99.
  const helmets = { Name: '灭火器', Parent_ID: main.ID, PlanCount: '3', PlanPrice: '19.9', PlanSumPrice: 99, Remark: '一用一备' }
  const item = await add(helmets)
  expect(item).toMatchObject({ PlanCount: 3, PlanSumPrice: 59.7, ActualSumPrice: null })
  await add({ Name: '配电箱', Parent_ID: other.ID })

  const elsewhere = plan.replace(project, '51111111-2222-4333-8444-555555555555')
  // Three parents that must be refused: one from another project, one that is itself an item, and
  // an ID that belongs to no fund.
  for (const [where, Parent_ID] of [
    [elsewhere, main.ID],
    [plan, item.ID],
    [plan, project]
  ] as const)
    expect((await admin.call('POST', where, { Name: '无处可放', Parent_ID })).status).toBe(400)

  const spend = (address: string, ActualPrice: unknown) =>
    admin.call('POST', `${address}/AddDetails`, { SafetyFunds: [{ ID: item.ID, ActualCount: '3', ActualPrice }] })
  expect((await spend(elsewhere, 2.5)).status).toBe(404)
  expect((await spend(plan, '二')).status).toBe(400)
  expect((await spend(plan, 2.5)).status).toBe(200)
  const spent = await admin.get<Saved>(`${plan}/${item.ID}`)
  // 3 × 2.5 gives 7.5. The remark wasn't sent, so the stored one stays.
  expect(spent).toMatchObject({ PlanSumPrice: 59.7, ActualSumPrice: 7.5, Remark: '一用一备' })
  const seen = { SafetyFunds: [{ ...spent, ActualPrice: 3, BaseRevision: spent.Revision }] }
  expect((await admin.call('POST', `${plan}/AddDetails`, seen)).status).toBe(200)
  // The same body is sent twice; the first save gives the item a new revision, so the second is
  // outdated.
  expect((await admin.call('POST', `${plan}/AddDetails`, seen)).status, 'another user has saved the item since').toBe(409)

  await admin.call('DELETE', `${plan}/${main.ID}`)
  expect(await names()).toEqual(['临时用电', '配电箱'])
})
