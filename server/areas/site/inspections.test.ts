/*
 * Runs hazards, inspection points, inspections and monthly assessments through the HTTP interface,
 * as a member of one project. The setup starts the server and stores an assessment template; the
 * tests then create their other records by requests, because the rules they check apply while
 * saving. The small helpers wrap those requests: saving gives the status along with the data, so
 * that refusals can be compared, while reading gives the record alone.
 */
import { beforeAll, expect, test } from 'vitest'
import { type Caller, startServer } from '../../testing'

const project = '11111111-2222-4333-8444-555555555556'
const api = `/api/Pro/${project}`

let site: Caller

interface Saved {
  ID: string
  [field: string]: unknown
}

beforeAll(async () => {
  const { addProject, logIn, rows } = await startServer()
  site = await logIn('site')
  addProject(project, site)

  const items = [
    { Name: '安全管理制度', TotalScore: 60 },
    { Name: '临时用电', TotalScore: 40 }
  ]
  // The template is stored under the user's OrzID, not under the project, yet the last test reads
  // it through the project's address.
  rows
    .table('ProjectSaveAssessTemplate')
    .insert(site.OrzID, { ID: rows.newID(), Name: '安全员考核', Sort: 0, AssessType: 0, ProjectSaveAssessDetails: items })
})

/**
 * A refused request resolves too, with its status and a Message, so the tests can compare it
 * without catching anything.
 */
const save = (method: string, address: string, body: object) => site.call<Saved & { Message?: string }>(method, `${api}/${address}`, body)
const read = (address: string) => site.get<Saved>(`${api}/${address}`)

/**
 * The linked hazards are sent beside the record and not inside it. PointType is sent as text.
 */
const point = (Name: string, PointType: string, ProjectHazardSourceIDs: string[]) =>
  save('POST', 'ProjectInspectionPoint', { ProjectHazardSourceIDs, ProjectInspectionPoint: { Name, PointType } })
/**
 * The linked points are sent twice, beside the record and inside it.
 */
const hazard = (Name: string, ProjectInspectionPointIDs: string[]) =>
  save('POST', 'HazardSource', { ProjectInspectionPointIDs, ProjectHazardSource: { Name, ProjectInspectionPointIDs } })

test('a link between a hazard and an inspection point appears in both records, whichever of them was saved', async () => {
  // The hazard starts without points. The link is made by saving the point, and then read from the
  // hazard.
  const { data: pit } = await hazard('深基坑失稳', [])
  const { data: east } = await point('基坑东侧', '1', [pit.ID])
  expect(east.ProjectHazardSources).toEqual([{ ID: pit.ID, Name: '深基坑失稳' }])
  expect((await read(`HazardSource/${pit.ID}`)).ProjectInspectionPoints).toEqual([{ ID: east.ID, Name: '基坑东侧' }])

  // This time the link is made by saving the hazard. It is appended to the list of the point, so
  // the crane comes after the pit.
  const { data: crane } = await hazard('塔机倾覆', [east.ID])
  const linked = async () => (await read(`ProjectInspectionPoint/${east.ID}`)).ProjectHazardSources
  expect(await linked()).toMatchObject([{ Name: '深基坑失稳' }, { Name: '塔机倾覆' }])

  // The point stores only the ID of the hazard, so the new name shows up without saving the point.
  await save('PUT', `HazardSource/${crane.ID}`, { ProjectHazardSource: { ...crane, Name: '塔式起重机倾覆' } })
  expect(await linked()).toMatchObject([{ Name: '深基坑失稳' }, { Name: '塔式起重机倾覆' }])
  // An empty list removes the link to this hazard and leaves the link to the other.
  await save('PUT', `HazardSource/${crane.ID}`, { ProjectHazardSource: { ...crane, ProjectInspectionPointIDs: [] } })
  expect(await linked()).toMatchObject([{ Name: '深基坑失稳' }])

  // The user hasn't seen the link that a colleague has made, and would remove it.
  const { Revision: BaseRevision } = await read(`HazardSource/${pit.ID}`)
  // The linked points are part of what the hazard's revision covers, so this new link makes the
  // revision read above outdated.
  const { data: west } = await point('基坑西侧', '1', [pit.ID])
  const edit = { BaseRevision, ProjectHazardSource: { ...pit, ProjectInspectionPointIDs: [east.ID] } }
  expect((await save('PUT', `HazardSource/${pit.ID}`, edit)).status).toBe(409)
  // The refused edit listed only the eastern point. The link of the western one is still there.
  expect(await read(`ProjectInspectionPoint/${west.ID}`)).toMatchObject({ ProjectHazardSources: [{ Name: '深基坑失稳' }] })

  // Points of the daily inspection can't be linked to hazards.
  await save('PUT', `ProjectInspectionPoint/${east.ID}`, { ProjectHazardSourceIDs: [pit.ID], ProjectInspectionPoint: { PointType: '0' } })
  // Saving the point as a daily one has cleared its hazards, although the request sent one.
  expect(await linked()).toEqual([])
  // From the hazard's side the link is refused instead of dropped, and the new hazard isn't stored
  // either, as the empty list below shows.
  expect((await hazard('临时用电', [east.ID])).status).toBe(400)
  expect(await site.get(`${api}/HazardSource`, { where: 'Name="临时用电"' })).toEqual([])
})

test('an inspection accepts only hazards that are linked to its point', async () => {
  const { data: fire } = await hazard('动火作业', [])
  const { data: fall } = await hazard('高处坠落', [])
  // Only the first hazard is linked to this point, so an inspection with the second must fail.
  const { data: roof } = await point('屋面', '2', [fire.ID])
  const inspect = (ProjectInspectionPoint_ID: string, ProjectHazardSource_ID: string) =>
    save('POST', 'ProjectInspectionPointRecord', { ProjectInspectionPoint_ID, ProjectHazardSource_ID, InspectionType: '1' })

  const { data: seen } = await inspect(roof.ID, fire.ID)
  // The type was sent as "1" and comes back as a number. The point and the hazard are returned as
  // records, not just as IDs.
  expect(seen).toMatchObject({ InspectionType: 1, ProjectInspectionPoint: { Name: '屋面' }, ProjectHazardSource: { Name: '动火作业' } })
  expect(await inspect(roof.ID, fall.ID)).toEqual({ status: 400, data: { Message: '该巡检点没有关联此危险源' } })
  // Empty IDs are accepted: an inspection needs neither a point nor a hazard.
  expect((await inspect('', '')).data.ProjectInspectionPoint).toBeNull()

  // An inspection needs its point and its hazard. The other hazard can go.
  const drop = async (entity: string, { ID }: { ID: string }) => (await site.call('DELETE', `${api}/${entity}/${ID}`)).status
  // The stored inspection refers to the point and the first hazard, which therefore stay. The one
  // with the second hazard was refused, so nothing holds that hazard.
  expect([await drop('ProjectInspectionPoint', roof), await drop('HazardSource', fire), await drop('HazardSource', fall)]).toEqual([
    400, 400, 200
  ])
})

test('an assessment can be added once a month, and its score is the sum of its items', async () => {
  const [template] = await site.get<Saved[]>(`${api}/ProjectSaveAssess/Template`, { AssessType: '0' })
  const items = template?.ProjectSaveAssessDetails as { TotalScore: number }[]
  // Creates a month and returns its ID, which an assessment must name.
  const month = async (Name: string) => (await save('POST', 'ProjectSaveAssessVersion', { Name, AssessType: 0 })).data.ID
  // Sends a wrong total of 1 on purpose, so that a right score can only come from the items. Each
  // item gets five points less than its maximum.
  const assess = (ProjectSaveAssessVersion_ID: string) =>
    save('POST', 'ProjectSaveAssess', {
      ProjectSaveAssessVersion_ID,
      Name: template?.Name,
      CurrentScore: 1,
      ProjectSaveAssessDetails: items.map(item => ({ ...item, CurrentScore: item.TotalScore - 5 }))
    })

  const may = await month('五月')
  const { data: assessed } = await assess(may)
  // The items have 60 - 5 = 55 and 40 - 5 = 35 points, together 90.
  expect(assessed).toMatchObject({ Name: '安全员考核', CurrentScore: 90 })
  expect(await assess(may)).toEqual({ status: 400, data: { Message: '相同考核每月只能一次！' } })
  // Changing the existing assessment doesn't count as a second one in its month.
  expect((await save('PUT', `ProjectSaveAssess/${assessed.ID}`, { ...assessed, Examinee: '田家兴' })).data).toMatchObject({
    Examinee: '田家兴'
  })
  // The same assessment is accepted again for another month.
  expect((await assess(await month('六月'))).status).toBe(200)
  expect(await assess('')).toEqual({ status: 400, data: { Message: '请选择考核月份' } })
})
