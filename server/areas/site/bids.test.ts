/*
 * Follows a contract plan through its tender and contract, and a cost item through its
 * calculation, using the API as admin. Steps that the API doesn't offer to a client, such as
 * linking a contract to a plan, are done by writing to the tables directly. Both tests build on
 * their own earlier steps, so a step can't be moved without changing the state that later
 * expectations need.
 */
import { expect, test } from 'vitest'
import { startServer } from '../../testing'

interface Saved {
  ID: string
  [field: string]: unknown
}

/**
 * The second project serves to show that records can't be reached or used from another project.
 */
const [project, other] = ['42111111-2222-4333-8444-555555555555', '52111111-2222-4333-8444-555555555555'] as const

async function logInAsAdmin() {
  const { addProject, logIn, people, rows } = await startServer()
  // Adds a project only if it isn't there yet, so that the tests can share the two IDs.
  for (const ID of [project, other]) if (!people.projects.find(ID)) addProject(ID)
  return { ...(await logIn('admin')), rows }
}

test("a contract plan has at most one tender, and a tender can't return to an earlier state", async () => {
  const { call, get, rows } = await logInAsAdmin()
  const plans = `/api/Pro/${project}/ProjectContractPlan`
  const { data: plan } = await call<Saved>('POST', plans, { Name: '电梯采购', ContractType: '材料设备类', TargetCost: 125_000 })
  expect(plan).toMatchObject({ ProjectBidStart: null, ProjectContract: null })

  const putOut = (sent: object, from = plans) => call<Saved[]>('POST', `${from}/PostBidStart`, [{ ...plan, ...sent }])
  // State 9 has no entry in ProjectPhase. The refusal creates nothing, so the plan is still free
  // for the next attempts.
  expect((await putOut({ ProjectState: 9 })).status).toBe(400)
  expect((await putOut({ ProjectState: 4 }, plans.replace(project, other))).status).toBe(404)
  // Two requests at once: putOut doesn't wait between checking the plan and linking the tender, so
  // the second one finds the first one's tender and gets 409.
  const answers = await Promise.all([putOut({ ProjectState: 4, BidType: '设备招标' }), putOut({ ProjectState: 4 })])
  expect(answers.map(({ status }) => status)).toEqual([200, 409])

  // Saving an old version of the plan doesn't remove its tender.
  await call('PUT', `${plans}/${plan.ID}`, { ...plan, Name: '电梯采购及安装' })
  const tenders = `/api/Pro/${project}/ProjectBidStart`
  const { List } = await get<{ List: Saved[] }>(tenders.replace('ProjectBidStart', 'ProjectBid'))
  expect(List).toMatchObject([{ Title: '电梯采购', ProjectState: 4, BidType: '设备招标', BidStatus: 0 }])
  const ID = List[0]?.ID
  expect(await get(`${plans}/${plan.ID}`)).toMatchObject({ Name: '电梯采购及安装', ProjectBidStart: { ID } })

  const move = async (way: string) => (await call<Saved>('PUT', `/api/Pro/${project}/ProjectBid/${way}/${ID}`)).data.BidStatus
  // The last call would lead back from 2 to 1. It changes nothing and answers with the present
  // state, as for a retry.
  expect([await move('PutStater'), await move('PutEnd'), await move('PutStater')]).toEqual([1, 2, 2])
  // List[0] was fetched before the moves and still says BidStatus 0, but the server keeps its own
  // 2.
  const edited = await call<Saved>('PUT', `${tenders}/${ID}`, { ProjectBidStart: { ...List[0], Title: '电梯招标' } })
  expect(edited.data).toMatchObject({ Title: '电梯招标', BidStatus: 2 })

  // Its records stay, but the dashboard no longer shows them.
  for (const entity of ['ProjectBidNotice', 'ProjectBidOpen', 'ProjectBidFile'])
    rows.table(entity).insert(project, { ID: rows.newID(), ProjectBidStart_ID: ID, Title: '电梯采购' })
  const dashboard = () =>
    Promise.all(['ByBidAdviceNotes', 'ByBidOpen', 'ByBidFile'].map(name => get(`/api/${project}/ReportByContractAndBid/${name}`)))
  expect(await dashboard()).toMatchObject([{ Title: '电梯采购' }, { ProjectBidStart: { ID } }, [{ Key: { ID } }]])
  expect((await call('DELETE', `${plans}/${plan.ID}`)).status, 'the tender would lose its contract').toBe(400)
  const signed = rows.newID()
  rows.table('ProjectContract').insert(project, { ID: signed })
  // Written to the table, because a save through the API keeps the plan's old links.
  rows.table<Saved>('ProjectContractPlan').update(plan.ID, { ProjectContract_ID: signed })
  expect((await call('DELETE', `${tenders}/${ID}`)).status, 'the contract would lose its tender').toBe(400)
  rows.table('ProjectContract').remove(signed)
  await call('DELETE', `${tenders}/${ID}`)
  expect(await dashboard()).toEqual([{}, {}, []])
  // The plan still holds the deleted tender's ID. What counts is whether that tender can be found,
  // so a new one is allowed.
  expect((await putOut({ ProjectState: 4 })).status).toBe(200)
})

test("a cost item needs a stage of its own project, and can't be edited once the server has calculated it", async () => {
  const { call, get, rows } = await logInAsAdmin()
  const [stage, next, foreign] = [rows.newID(), rows.newID(), rows.newID()]
  for (const [scope, ID] of [
    [project, stage],
    [project, next],
    [other, foreign]
  ] as const)
    rows.table('StageCost').insert(scope, { ID, Name: '主体结构阶段' })
  const costs = `/api/Pro/${project}/StageCostDetail`
  const add = (ProjectStageCost_ID: string) =>
    call<Saved>('POST', `${costs}/${ProjectStageCost_ID}`, {
      Name: '钢筋',
      ProjectStageCost_ID,
      WorkAmount: '1.5',
      Price: '2.01',
      SumPrice: 9
    })

  expect((await add(foreign)).status).toBe(400)
  const { data: item } = await add(stage)
  // The SumPrice of 9 that was sent is replaced: 1.5 × 2.01 = 3.015, rounded to 3.02.
  expect(item).toMatchObject({ SumPrice: 3.02, IsCalculation: false })
  expect(await get(`${costs}/${stage}`)).toMatchObject([{ ID: item.ID }])
  expect(await get(`${costs}/${next}`)).toEqual([])

  rows.table('StageCostDetail').update(item.ID, { ModelVolume: 10 })
  // The new price enters both sums: 1.5 × 2 = 3 for the work amount and 10 × 2 = 20 for the model
  // volume.
  expect((await call('PUT', `${costs}/${stage}/${item.ID}`, { ...item, Price: 2 })).data).toMatchObject({ SumPrice: 3, ModelSumPrice: 20 })
  rows.table('StageCostDetail').update(item.ID, { IsCalculation: true })
  expect((await call('PUT', `${costs}/${stage}/${item.ID}`, { ...item, Price: 2 })).status).toBe(400)
  // The calculation blocks editing, but not deletion.
  expect((await call('DELETE', `${costs}/${stage}/${item.ID}`)).status).toBe(200)
})
