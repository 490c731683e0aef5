/*
 * Checks what the server adds to records of a project that clients send incomplete: scanned files
 * under their report, numbers for stamps, IDs for cameras and the department of a new member. The
 * setup creates the project and a department in it, and signs in two users; site sends the
 * requests, and boss is the one who becomes a member. The tests share this project but work on
 * different entities.
 */
import { beforeAll, expect, test } from 'vitest'
import { startServer } from '../../testing'

const organisation = '31111111-2222-4333-8444-555555555555'
const project = '41111111-2222-4333-8444-555555555555'
const api = `/api/Pro/${project}`
const file = JSON.stringify([{ FileID: 'f', FileName: '扫描件' }])

let site: Awaited<ReturnType<Awaited<ReturnType<typeof startServer>>['logIn']>>
let boss: typeof site
beforeAll(async () => {
  const { addProject, logIn, rows } = await startServer()
  ;[site, boss] = [await logIn('site'), await logIn('boss')]
  addProject(project, site)
  rows.table('ProjectDepart').insert(project, { ID: 'company', Name: '岩帆工程咨询' })
})

test('scanned copies are added to their report', async () => {
  const report = await site.call<{ ID: string }>('POST', `${api}/ProjectReportFile`, { Name: '监理月报' })
  const add = (AnnexFile: string) => site.call('POST', `${api}/ProjectReportFileAnnex/${report.data.ID}/AddAnnex`, { AnnexFile })
  const [first, second] = [await add(file), await add(file)]
  // A list without files is refused, so the report ends up with just the two copies, in the order
  // they were added.
  expect((await add('[]')).status).toBe(400)
  expect(await site.get(`${api}/ProjectReportFile/${report.data.ID}`)).toMatchObject({ SysReportFileAnnexes: [first.data, second.data] })
})

test('the server assigns numbers to stamps and IDs to cameras, and a source has one default device', async () => {
  const add = async () => (await site.call<{ ID: string; NO: string }>('POST', `${api}/ProjectStampManage`, { Name: '资料章' })).data
  const [first, second] = [await add(), await add()]
  expect([first.NO, second.NO]).toEqual(['YZ-001', 'YZ-002'])
  const edited = await site.call('PUT', `${api}/ProjectStampManage/${first.ID}`, { Name: '资料专用章' })
  // The edit sends only a name; the number given at creation stays.
  expect(edited.data).toMatchObject({ NO: 'YZ-001' })

  const ProjectDeviceCameras = [{ ID: 'known', ChannelName: '东门' }, { ChannelName: '西门' }]
  // No source is sent, so these devices all compare as belonging to the same one.
  const addDevice = (IsDefault: boolean) =>
    site.call<{ ID: string }>('POST', `${api}/ProjectDeviceList`, { DeviceName: '大门', IsDefault, ProjectDeviceCameras })
  const { data: device } = await addDevice(true)
  // The ID that was sent is kept, and only the camera without one gets a new ID.
  expect(device).toMatchObject({ ProjectDeviceCameras: [{ ID: 'known' }, { ID: expect.stringMatching(/^\w{8}-/) }] })
  const { data: other } = await addDevice(false)
  const makeDefault = ({ ID }: { ID: string }) => site.call('PUT', `${api}/ProjectDeviceList/${ID}`, { IsDefault: true })
  const refused = { status: 400, data: { Message: '默认设备有且只能有一个' } }
  // A second default is refused both for a new device and for an edited one.
  expect([await addDevice(true), await makeDefault(other)]).toEqual([refused, refused])
  // Saving the present default again passes, because the check is skipped for it; otherwise it
  // would collide with itself.
  expect((await makeDefault(device)).status).toBe(200)
})

test('members from an organisation are listed in its department of the project', async () => {
  await site.call('POST', `${api}/ProjectMember`, { Projectepart: { ID: organisation }, SysUser: { UserID: boss.UserID } })
  // The request named the organisation, but the member is stored under the project's department.
  expect(await site.get(`${api}/ProjectMember/company/Depart`)).toMatchObject([{ UserID: boss.UserID, Projectepart: { ID: 'company' } }])
})
