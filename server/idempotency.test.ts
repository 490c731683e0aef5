/*
 * Tests over the API that a write sent again with the same `ClientKey` takes effect once. An
 * identical retry gets the stored response, while one with other values replaces the first
 * attempt, updates its record, or is rejected with 409 when later work stands in the way. One
 * server and project serve all tests, so records and keys outlive the test that made them, and the
 * exact list in the first test relies on running before others add stations.
 */
import { beforeAll, expect, test } from 'vitest'
import { type Caller, startServer } from './testing'

const project = '51111111-2222-4333-8444-555555555555'
const stations = `/api/Pro/${project}/ProjectSideStation`
const grants = `/api/Pro/${project}/ProjectReportApproval`

interface Named {
  ID: string
  Name: string
  Revision: string
  FileID?: string
}
let site: Caller
let admin: Caller
beforeAll(async () => {
  const { addProject, logIn } = await startServer()
  site = await logIn('site')
  admin = await logIn('admin')
  addProject(project, site)
})

/**
 * Returns the status together with the data, so a rejected write can be checked without catching
 * an error.
 */
const post = (who: Caller, path: string, body: unknown) => who.call<Named>('POST', path, body)
const fetchNames = async (path: string) => (await site.get<Named[]>(path)).map(({ Name }) => Name)

test('a repeated write returns the first response, and a changed one replaces the first attempt', async () => {
  const add = (who: Caller, Name: string, ClientKey = 'k') => post(who, stations, { Name, ClientKey })
  const { data: first } = await add(site, '屋面')
  expect((await add(site, '地下室', 'other')).status).toBe(200)
  expect((await add(site, '屋面')).data).toEqual(first)
  // The first attempt is undone and its ID is used again for the replacement. A key counts per
  // user and endpoint, so the same "k" from the admin, or for a notification, makes a separate
  // record.
  expect((await add(site, '屋面防水')).data).toMatchObject({ ID: first.ID, Name: '屋面防水' })
  expect((await add(admin, '基坑')).data.ID).not.toBe(first.ID)
  expect((await post(site, `/api/Pro/${project}/ProjectNotification`, { Name: '屋面防水', ClientKey: 'k' })).data.ID).not.toBe(first.ID)

  // Another user has edited the record since. The retry changes only its own fields.
  await admin.call('PUT', `${stations}/${first.ID}`, { Position: '三层' })
  // The admin's edit keeps the first attempt from being undone, so its record is updated instead.
  // That update passes the record's ID on, which lets the next retry find the same record.
  expect((await add(site, '屋面保温')).data).toMatchObject({ ID: first.ID, Name: '屋面保温', Position: '三层' })
  expect((await add(site, '屋面排水')).data).toMatchObject({ ID: first.ID, Name: '屋面排水', Position: '三层' })
  // 屋面 was added first but now follows 地下室, because the replacement was inserted anew. The later
  // retries updated it in place, before 基坑.
  expect(await fetchNames(stations)).toEqual(['地下室', '屋面排水', '基坑'])

  // The key of a rejected request can be used again.
  expect((await post(site, stations, { ClientKey: 'rejected', Name: {} })).status).toBe(400)
  // A write is remembered only after it has succeeded, so the rejected one left nothing under its
  // key.
  expect((await add(site, '幕墙', 'rejected')).status).toBe(200)
})

test('a retry whose fields are in another order changes nothing', async () => {
  const { data } = await post(site, stations, { Name: '地下室', Position: '底板', ClientKey: 'order' })
  await admin.call('PUT', `${stations}/${data.ID}`, { Name: '地下室东区' })
  // Fields are sorted before the content is hashed, so this counts as the same request. Carried
  // out again, it would reset the admin's 地下室东区 to 地下室.
  await post(site, stations, { ClientKey: 'order', Position: '底板', Name: '地下室' })
  expect(await fetchNames(stations)).toContain('地下室东区')
})

test('a retry with other values first deletes all records that the first attempt has created', async () => {
  const template = (content: string) => ({ Name: content, ReportApprovalTemplates: ['甲', '乙'].map(Name => ({ Name, content })) })
  const { data } = await post(site, '/api/ReportApprovalVersion', template('图纸'))
  const make = (navtoken: string) =>
    post(site, `/api/ReportApprovalVersion/${project}/CreateReportApproval/${data.ID}`, { navtoken, ClientKey: 'm' })
  await make('a')
  // Only the token differs, which is enough to make it another request. Both records of the first
  // attempt are removed before two new ones are made, so the list has two entries and not four.
  await make('b')
  expect(await fetchNames(grants)).toEqual(['甲', '乙'])

  const [one] = await site.get<Named[]>(grants)
  await site.call('PUT', `${grants}/${one?.ID}`, { Name: '丙' })
  // One of the two records has been edited, so the attempt can't be undone. Creating several
  // records can't be turned into one update either, and the rejected retry must leave the list as
  // it was.
  expect((await make('c')).status).toBe(409)
  expect(await fetchNames(grants)).toEqual(['丙', '乙'])
})

test('a retry with other values is rejected if others have answered the first attempt, which it would repeat', async () => {
  const posts = `/api/Pro/${project}/ProjectDynamic`
  const { data: message } = await post(site, posts, { Content: '顶板浇筑' })
  const comment = (Content: string) => post(site, `${posts}/${message.ID}/Comment`, { Content, ClientKey: 'c' })
  const contents = async () => {
    const [shown] = await site.get<{ ProjectDynamicComments: { Content: string }[] }[]>(posts)
    return shown?.ProjectDynamicComments.map(({ Content }) => Content)
  }
  await comment('几点')
  expect((await comment('几点开始')).status).toBe(200)
  await post(admin, `${posts}/${message.ID}/Like?bol=true`, undefined)
  // The first changed comment replaced its predecessor, but the admin's like has changed the
  // message since. Carrying out the retry now would add a second comment beside the first.
  expect((await comment('几点开始？')).status).toBe(409)
  expect(await contents()).toEqual(['几点开始'])
})

test('a retry is accepted with the revision from before the first attempt, and with the one from after it', async () => {
  const { data: opened } = await post(site, stations, { Name: '屋面' })
  // `BaseRevision` is left out of the content hash, so each call needs another name to count as a
  // changed request.
  const rename = (Name: string, BaseRevision: string) =>
    site.call<Named>('PUT', `${stations}/${opened.ID}`, { Name, BaseRevision, ClientKey: 'r' })
  expect((await rename('屋面防水', opened.Revision)).status).toBe(200)
  const { data: renamed } = await rename('屋面保温', opened.Revision)
  // Undoing takes the record back to its state before the first attempt, yet the user has already
  // seen the revision of the result. Both must be accepted, until the admin's edit makes the last
  // retry a conflict.
  expect((await rename('屋面排水', renamed.Revision)).data).toMatchObject({ Name: '屋面排水' })
  await admin.call('PUT', `${stations}/${opened.ID}`, { Position: '三层' })
  expect((await rename('屋面', renamed.Revision)).status).toBe(409)
})

test('a retry for a record that was edited meanwhile gives each new part an ID of its own', async () => {
  const plans = `/api/Pro/${project}/ProjectPlan`
  const add = async (...titles: string[]) => {
    const body = { Name: '基坑', ProjectOthers: titles.map(Title => ({ Title })), ClientKey: 'p' }
    return (await site.call<Named & { ProjectOthers: Named[] }>('POST', plans, body)).data
  }
  const { ID } = await add('降水', '支护')
  await admin.call('PUT', `${plans}/${ID}`, { Remark: '分两段' })
  // The record stays, so its earlier IDs are still taken. Handing them out again could give a part
  // the ID of the plan itself.
  const retried = await add('降水', '支护', '开挖')
  expect(retried).toMatchObject({ ID, ProjectOthers: [{ Title: '降水' }, { Title: '支护' }, { Title: '开挖' }] })
  expect(retried.ProjectOthers.map(work => work.ID)).not.toContain(ID)
})

test('a repeated upload stores the file only once', async () => {
  const send = async (key: string) => {
    const form = new FormData()
    form.set('file', new File(['清单'], '清单.txt', { type: 'text/plain' }))
    return (await post(site, `/api/File?ClientKey=${key}`, form)).data.FileID
  }
  const first = await send('f')
  expect(await send('f')).toBe(first)
  // Uploads are recognised by user and key alone, not by their bytes: the same file under another
  // key is stored again.
  expect(await send('g')).not.toBe(first)
})
