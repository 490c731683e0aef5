/*
 * Checks the report endpoints over HTTP as one logged-in user. The setup starts a server with two
 * projects, of which only the first has the user as a member, and leaves a helper that writes rows
 * straight into the tables. The tests share that server, so each inserts its own records, in
 * tables whose rows the other tests don't count.
 */
import { beforeAll, expect, test } from 'vitest'
import { type Caller, startServer } from '../../testing'

/**
 * The user belongs to the first project only. Records in the second must stay out of the results
 * or lead to a 403.
 */
const [mine, others] = ['21111111-2222-4333-8444-555555555555', '22222222-2222-4333-8444-555555555555']

let site: Caller
let insert: (entity: string, project: string, ...records: object[]) => string[]

beforeAll(async () => {
  const { addProject, logIn, rows } = await startServer()
  site = await logIn('site')
  addProject(mine, site)
  addProject(others)
  // Returns the new IDs in the order of the records. The fields of a record are spread last, so
  // they win over the ID and project set here.
  insert = (entity, project, ...records) =>
    records.map(record => rows.table(entity).insert(project, { ID: rows.newID(), ProjectInfo_ID: project, ...record }).ID)
})

test('the report of contracts includes their approved changes and agreements', async () => {
  const [contract] = insert(
    'ProjectContract',
    mine,
    { Name: '幕墙工程合同', Abbreviation: '幕墙', DataType: 0, ContractSignedMoney: 500 },
    { Name: '桩基工程合同', DataType: 0, ContractSignedMoney: 900 }
  )
  // DataType 1 counts as a change and 2 as an agreement. Only those with AuditStatus 3 are added
  // up.
  const change = (DataType: number, AuditStatus: number, ContractSignedMoney: number) => ({
    ProjectContract_ID: contract,
    DataType,
    AuditStatus,
    ContractSignedMoney
  })
  // The changes add up to 40 + 2 = 42, since the 7000 has status 2 and is left out. The agreement
  // gives 5.
  insert('ProjectContract', mine, change(1, 3, 40), change(1, 3, 2), change(1, 2, 7000), change(2, 3, 5))
  insert('ProjectContract', others, { Name: '别人的合同', DataType: 0, ContractSignedMoney: 1 })

  const amounts = (project: string) => site.get('/api/ProjectReportV2/NewContractPayment', { where: `ProjectInfo_ID=GUID("${project}")` })
  // The larger contract comes first although it was inserted second. It has no abbreviation, so
  // its full name is shown.
  expect(await amounts(mine)).toEqual([
    { Name: '桩基工程合同', ContractAmount: 900, AlterationAmount: 0, AgreementAmount: 0 },
    { Name: '幕墙', ContractAmount: 500, AlterationAmount: 42, AgreementAmount: 5 }
  ])
  // Asking for a foreign project gives an empty list, not an error.
  expect(await amounts(others)).toEqual([])
})

test("milestones of both plans are sorted by date, and returned only for the user's projects", async () => {
  insert('ProjectNewPlan', mine, { Name: '竣工', IsMilestone: true, PlanBeginDate: '2026-09-01' })
  insert(
    'ProjectPlan',
    mine,
    { Name: '封顶', IsMilestone: true, PlanBeginDate: '2026-03-01' },
    { Name: '砌体', PlanBeginDate: '2026-05-01' }
  )
  const ask = (...param: string[]) => site.call<{ Name: string }[]>('POST', '/api/ProjectReportV2/GetMilestone', { param })
  expect((await ask(mine)).data.map(({ Name }) => Name)).toEqual(['封顶', '竣工'])
  // One foreign project is enough to refuse the whole request, unlike in the contract report.
  expect((await ask(mine, others)).status).toBe(403)
})

test('safety issues are counted by the level of their hazard, and controlled hazards have a level of their own', async () => {
  const hazards = insert('HazardSource', mine, { HazardCategory: '重大危险源' }, { HazardCategory: '重大危险源', IsControlled: true })
  // Two issues at the open hazard, one at the controlled hazard and one without a hazard give the
  // counts 2, 1 and 1 below.
  const issues = [hazards[0], hazards[0], hazards[1], null]
  insert('ProjectQS', mine, ...issues.map(ProjectHazardSource_ID => ({ QSType: '安全', ProjectHazardSource_ID })))
  insert('ProjectQS', mine, { QSType: '质量', SubProject: '防水', ProjectHazardSource_ID: null })
  const where = 'QSType="安全"'
  expect(await site.get(`/api/${mine}/Report/ProjectQSbyLevel`, { where })).toEqual([
    { Key: '重大危险源', Count: 2 },
    { Key: '受控危险源', Count: 1 },
    { Key: '未关联危险源', Count: 1 },
    { Key: '本月巡检记录数', Count: 0 },
    { Key: '危险源总数', Count: 2 }
  ])
})
