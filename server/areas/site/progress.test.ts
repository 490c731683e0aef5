/*
 * Drives permits, permit templates and forms through the HTTP interface of a test server that is
 * started once for all tests. Two users log in, but only one of them is added to the project,
 * which lets the tests check membership too. The tests share the stored data and run in order, so
 * later ones have to cope with permits that earlier ones left behind.
 */
import { beforeAll, expect, test } from 'vitest'
import { type Caller, startServer } from '../../testing'

const project = '23111111-2222-4333-8444-555555555555'
const api = `/api/Pro/${project}/ProjectReportApproval`
const nobody = '00000000-0000-0000-0000-000000000000'
interface Work {
  ID: string
  Name: string
  ReportApproval_ID?: string
}
interface Approval {
  ID: string
  Name: string
  CirculationStatus: number
  ProjectReportApprovalWorks: Work[]
}

let site: Caller
let boss: Caller
beforeAll(async () => {
  const { addProject, logIn } = await startServer()
  site = await logIn('site')
  boss = await logIn('boss')
  addProject(project, site)
})

/**
 * Returns the body without checking the status, so an unexpected refusal only shows up in the
 * expectation that follows.
 */
const saved = async <T = Approval>(method: string, address: string, body?: object) => (await site.call<T>(method, address, body)).data
const refused = async (method: string, address: string, body?: object, who = site) =>
  (await who.call<{ Message: string }>(method, address, body)).data.Message

test('documents with the same name keep their own IDs and prerequisites, and a permit goes through four stages', async () => {
  const first = await saved('POST', api, { Name: '立项批复', ProjectReportApprovalWorks: '[]' })
  expect(first).toMatchObject({ CirculationStatus: 0, ProjectReportApprovalWorks: [] })
  // Both documents arrive with the same ID and the same name, so nothing but the IDs given by the
  // server can tell them apart.
  const works = [
    { ID: nobody, Name: '图纸' },
    { ID: nobody, Name: '图纸', ReportApproval_ID: first.ID }
  ]
  // The stage 3 that is sent must be ignored: the loop below still starts from 0 and reaches 1, 2
  // and 3.
  const grant = await saved('POST', api, { Name: '施工许可证', CirculationStatus: 3, ProjectReportApprovalWorks: works })
  const [plain, waiting] = grant.ProjectReportApprovalWorks as [Work, Work]
  // Three different values mean that both documents got new IDs that also differ from each other.
  expect(new Set([nobody, plain.ID, waiting.ID]).size).toBe(3)

  const address = `${api}/${grant.ID}`
  // Swaps the documents and renames one, which shows that they are matched by ID and not by
  // position or name.
  const turned = await saved('PUT', address, { ProjectReportApprovalWorks: [{ ...waiting, Name: '蓝图' }, plain] })
  expect(turned.ProjectReportApprovalWorks).toMatchObject([{ ID: waiting.ID, Name: '蓝图', ReportApproval_ID: first.ID }, { ID: plain.ID }])
  const waitFor = (ReportApproval_ID: string) =>
    refused('PUT', address, { ProjectReportApprovalWorks: [{ Name: '图纸', ReportApproval_ID }] })
  // The first ID is the permit itself; the second belongs to a user, so no permit has it.
  expect([await waitFor(grant.ID), await waitFor(site.UserID)]).toEqual(['前置事项不能是该事项本身', '前置事项不存在或已被删除'])

  const circulate = { circulationDate: '2026-11-20' }
  for (const stage of [1, 2, 3]) expect(await saved('PUT', `${address}/Circulate`, circulate)).toMatchObject({ CirculationStatus: stage })
  expect(await refused('PUT', `${address}/Circulate`, circulate)).toBe('该事项已审批完成！')
})

test('users can create permits from a template only in their own projects', async () => {
  const ReportApprovalTemplates = [{ Name: '消防审查', Parent_ID: null, content: '图纸,计算书' }]
  const { ID } = await saved('POST', '/api/ReportApprovalVersion', { Name: '余杭区', ReportApprovalTemplates })
  const make = `/api/ReportApprovalVersion/${project}/CreateReportApproval/${ID}`
  await saved('POST', make, { navtoken: 't' })
  const grants = await site.get<Approval[]>(api)
  // Takes the last permit because the first test has already stored two in this project. The comma
  // in the template's content yields two documents.
  expect(grants.at(-1)).toMatchObject({
    Name: '消防审查',
    NavToken: 't',
    ProjectReportApprovalWorks: [{ Name: '图纸' }, { Name: '计算书' }]
  })
  // The template itself is shared, so the refusal comes from the missing membership in the
  // project.
  expect(await refused('POST', make, {}, boss)).toBe('项目内不存在该用户')
})

test('a form contains its recipients, and is marked as read after it was opened', async () => {
  const forms = `/api/Pro/${project}/ProjectForm`
  const { ID } = await saved('POST', forms, { Name: '开工报审表', IsRead: true, Recipients: [{ UserID: boss.UserID }] })
  const named = [{ UserID: boss.UserID, UserName: 'boss' }]
  // The form was sent as read and without the recipient's name; the server resets the one and
  // fills in the other.
  expect(await site.get(forms)).toMatchObject([{ IsRead: false, Recipients: named }])
  await saved('PUT', `${forms}/${ID}/IsRead`)
  expect(await site.get(`${forms}/${ID}`)).toMatchObject({ IsRead: true, Recipient: named })
})
