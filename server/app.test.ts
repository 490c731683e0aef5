/*
 * Tests the whole server by sending HTTP requests to one instance and comparing the status and
 * JSON of its answers. The setup logs in two users and inserts two projects with 30 records; the
 * tests then share this state and run in order, so a record that one of them leaves behind is
 * visible to the next. Rows that a client couldn't create are inserted through `server.rows` and
 * `server.people`, and the endpoints are then called as a user to see what they reveal. One test
 * replaces the server halfway, and everything after it runs on the second instance.
 */
import { beforeAll, describe, expect, test, vi } from 'vitest'
import { editConflict } from '@/utils/request/error'
import { type Caller, startServer } from './testing'

/**
 * The restart test assigns a second instance, so tests must read this variable when they run and
 * not keep a copy. `admin` and `site` aren't renewed: their sessions come from the first instance.
 */
let server: Awaited<ReturnType<typeof startServer>>
let admin: Caller
let site: Caller
/** A project of both users, and one of an organisation to which neither belongs. */
const project = '11111111-2222-4333-8444-555555555555'
/**
 * The setup inserts this project under a freshly made organisation ID, so neither user is its
 * creator's colleague or a member. Tests use it as the counterpart that has to stay closed.
 */
const foreign = '21111111-2222-4333-8444-555555555555'

interface Station {
  ID: string
  Name: string
  AuditStatus: number
  CreatedTime: string
}
interface Member {
  ID: string
  SysUser: { UserID: string; UserName: string }
}
/**
 * Without an argument this is the list of the shared project. Tests append an ID, an action or a
 * query to it, and pass another project's ID to try the same endpoint there.
 */
const stations = (of = project) => `/api/Pro/${of}/ProjectSideStation`

beforeAll(async () => {
  server = await startServer()
  admin = await server.logIn('admin')
  site = await server.logIn('site')
  const { projects, projectMembers } = server.people
  const { newID, table } = server.rows
  // Both projects get the same creator, so access to the foreign one has to be refused by
  // organisation and membership even though `admin` is named as its creator.
  const about = { ProjectType: 0, CreatedBy: admin.UserID, CreatedTime: '2026-03-05T08:00:00' }
  projects.insert(admin.OrzID, { ...about, ID: project, Name: '滨江科创中心' })
  projects.insert(newID(), { ...about, ID: foreign, Name: '别家的项目' })
  // `site` gets into the project through this membership. The test about removing members looks up
  // the same row later.
  projectMembers.insert(project, { ID: newID(), UserID: site.UserID })
  // The states repeat from 0 to 5, so state 3 belongs to the records 3, 9, 15, 21 and 27, which
  // the paging test expects by name. The seconds run from 10 to 39 and always have two digits, so
  // the times also sort correctly as text.
  for (let i = 0; i < 30; i++)
    table('ProjectSideStation').insert(project, {
      ID: newID(),
      Name: `${i}层`,
      AuditStatus: i % 6,
      CreatedTime: `2026-03-05T08:00:${10 + i}`
    })
})

describe('sessions', () => {
  test('a wrong password returns 400, a missing or ended session 401', async () => {
    const wrong = await server.call('', 'POST', '/api/Home/Login?name=admin&password=x')
    expect(wrong).toEqual({ status: 400, data: { Message: '姓名或密码错误' } })
    // A third account is used because its session gets ended here. Logging out `admin` or `site`
    // would break the tests that follow.
    const { Token, call } = await server.logIn('boss')
    expect((await call('GET', '/api/SysSetting')).status).toBe(200)
    await call('GET', '/api/Logout')
    const closed = { status: 401, data: { Message: '登录已失效，请重新登录' } }
    expect(await call('GET', '/api/SysSetting')).toEqual(closed)
    // An empty token has to give the same answer as an ended session. The next check shows that
    // the logout closed one session and left that of another user open.
    expect(await server.call('', 'GET', '/api/SysSetting')).toEqual(closed)
    expect((await server.call(admin.Token, 'GET', '/api/SysSetting')).status).toBe(200)
    expect(Token).not.toBe(admin.Token)
  })

  test.each([
    ['', (address: string) => ({ remoteAddress: address, forwarded: `${Math.random()}` })],
    ['1', (address: string) => ({ remoteAddress: '127.0.0.1', forwarded: `${Math.random()}, ${address}` })]
  ])(
    'after ten wrong passwords, an account is locked for a minute, but only for the address that guessed (%o proxies)',
    async (proxies, from) => {
      // The server is already running, so this value has to take effect without a restart. With no
      // proxies the socket's address counts and the header must be ignored; with one, the last
      // address in the header counts.
      vi.stubEnv('PROXIES', proxies)
      const logIn = async (password: string, address = '10.0.0.7') => {
        // The header starts with a new random value in each request. If the server went by that
        // part, every guess would seem to come from a new address and the lock would never be
        // reached.
        const { remoteAddress, forwarded } = from(address)
        const request = { method: 'POST', headers: { 'X-Forwarded-For': forwarded } }
        return (await server.fetch(`/api/Home/Login?name=boss&password=${password}`, request, { incoming: { socket: { remoteAddress } } }))
          .status
      }
      const answers: number[] = []
      // Eleven guesses are sent one after the other. The last two answers are those of the tenth,
      // still 400, and of the eleventh, 429. After that even the right password gets 429 from this
      // address, while another address gets 200.
      for (let i = 0; i < 11; i++) answers.push(await logIn(`guess${i}`))
      expect([...answers.slice(-2), await logIn('demo123'), await logIn('demo123', '10.0.0.8')]).toEqual([400, 429, 429, 200])
      // This moves only the clock, 61 seconds ahead, just past the minute of the lock. Both rows
      // use the same account and address and the clock goes back afterwards, so the second row
      // gets its 400 for the tenth guess only if nothing of the first count is left.
      vi.setSystemTime(Date.now() + 61_000)
      expect(await logIn('demo123')).toBe(200)
      vi.useRealTimers()
      vi.unstubAllEnvs()
    }
  )

  test('sessions and records survive a restart, and records keep their order', async () => {
    const { data: saved } = await site.call<Station>('POST', stations(), { Name: '重启之前' })
    // The edit comes after the insert, so that the last check can show that an edited record keeps
    // its place at the end of the list after the restart.
    await site.call('PUT', `${stations()}/${saved.ID}`, { Name: '改过' })
    const before = await site.get<Station[]>(stations())
    // Clears the module cache, so modules that are imported dynamically from now on are evaluated
    // again and start without their old state in memory. What the second server knows has to come
    // from storage, including the session of the token that `site` got before.
    vi.resetModules()
    server = await startServer()
    const after = await server.call<Station[]>(site.Token, 'GET', stations())
    expect(after.data).toEqual(before)
    expect(after.data.at(-1)).toMatchObject({ ID: saved.ID, Name: '改过' })
  })
})

describe('records', () => {
  test("clients can't set a record's ID, creator, project or state, and an edit changes only the fields that it contains", async () => {
    // The fields are wrapped in an object with the entity's name, and the URL ends with a slash;
    // both forms have to work. Name and code are kept, while the ID, state, creator and project
    // that were sent are replaced by the server's own.
    const { data: made } = await site.call<Station>('POST', `${stations()}/`, {
      ProjectSideStation: { ID: 'mine', Name: '地下室', Code: 'A-1', AuditStatus: 3, CreatedBy: admin.UserID, ProjectInfo_ID: foreign }
    })
    expect(made).toMatchObject({ Name: '地下室', Code: 'A-1', AuditStatus: 0, CreatedBy: site.UserID, ProjectInfo_ID: project })
    expect(made.ID).not.toBe('mine')

    // URL parts and field names are matched without regard to case: the project is in upper case,
    // the entity in lower case, and `name` has to change the existing `Name`.
    const { data: changed } = await admin.call<Station>('PUT', `/api/pro/${project.toUpperCase()}/projectsidestation/${made.ID}`, {
      name: '地下二层',
      AuditStatus: 3
    })
    // A protected field must not slip in under another spelling and be stored beside the real one.
    const { data: notice } = await site.call<object>('POST', `/api/Pro/${project}/ProjectNotification`, { Name: '通知', auditStatus: 3 })
    expect(notice).not.toHaveProperty('auditStatus')
    // These fields are renewed by an edit, so only their type is compared. They come last in the
    // expected object and override the values in `made`; all other fields must be as they were,
    // with `AuditStatus` still 0.
    const renewed = { Revision: expect.any(String), UpdatedTime: expect.any(String), UpdatedUserInfo: expect.any(String) }
    expect(changed).toMatchObject({ ...made, Name: '地下二层', ...renewed })
    expect(await site.get(`${stations()}/${made.ID}`)).toEqual(changed)

    await site.call('DELETE', `${stations()}/${made.ID}`, {})
    expect(await site.call('GET', `${stations()}/${made.ID}`)).toEqual({ status: 404, data: { Message: '该数据不存在或已被删除' } })
  })

  test('an edit that was merged with an old revision is rejected, and stores nothing', async () => {
    const { data: made } = await site.call<Station & { Revision: string }>('POST', stations(), { Name: '基坑' })
    const edit = (who: Caller, Name: string, BaseRevision?: string) =>
      who.call<typeof made>('PUT', `${stations()}/${made.ID}`, { Name, BaseRevision })
    // Both users start from the revision of the new record. The first edit is accepted and gives
    // the record a new revision, so the second one, which still names the old revision, gets 409.
    const { data: changed } = await edit(admin, '基坑支护', made.Revision)
    expect(await edit(site, '基坑降水', made.Revision)).toEqual({ status: 409, data: { Message: editConflict } })
    // Reads the record again through a filtered list, to see that the rejected edit left neither
    // its name nor a new revision. `Revision` is the current one at this point.
    const [{ ID, Name, Revision } = changed] = await site.get<(typeof made)[]>(stations(), { where: `ID=GUID("${made.ID}")` })
    expect({ ID, Name, Revision }).toEqual({ ID: made.ID, Name: '基坑支护', Revision: changed.Revision })
    // Naming the current revision is accepted, and so is naming none at all, which skips the
    // comparison. These two edits also make `Revision` outdated, and the checks below depend on
    // that.
    expect((await edit(site, '基坑降水', Revision)).status).toBe(200)
    expect((await edit(site, '基坑', undefined)).status).toBe(200)

    // All other actions on a record are bound to its revision, too. Those without an object as their body name it in the query.
    const archive = { path: '监理', BaseRevision: Revision }
    expect((await site.call('PUT', `${stations()}/${made.ID}/AutoArchive`, archive)).data).toEqual({ Message: editConflict })
    expect((await site.call('DELETE', `${stations()}/${made.ID}?BaseRevision=${Revision}`)).status).toBe(409)

    const profile = `/api/Pro/ProjectInfo/${project}`
    const { Revision: BaseRevision } = await site.get<typeof made>(profile)
    // Both users send the same base revision, one after the other, so the first gets 200 and the
    // second 409. The name is the one from the setup, so other tests still find the project
    // unchanged. `LabourFees` is accepted in the request but must not appear in the profile.
    const rename = async (who: Caller) => (await who.call('PUT', profile, { Name: '滨江科创中心', LabourFees: 9, BaseRevision })).status
    expect([await rename(admin), await rename(site)]).toEqual([200, 409])
    expect(await site.get(profile)).not.toHaveProperty('LabourFees')
    expect((await site.call('DELETE', `${stations()}/${made.ID}`)).status).toBe(200)
  })

  // A well-formed but unknown ID gives 404, whereas `x` isn't an ID and is therefore looked up as
  // an action, which gives 501. A huge `take` is the only row that succeeds: it just asks for more
  // than there is.
  test.each<[string, string, number, unknown?]>([
    ['POST', '', 400, { Name: { toString: 1 } }],
    ['POST', '', 400, { StartTime: ['2026-03-05'] }],
    ['PUT', '/00000000-0000-4000-8000-000000000000', 404, { Name: '屋面' }],
    ['PUT', '/x', 501, { Name: '屋面' }],
    ['GET', '?take=x', 400],
    ['GET', '?skip=-1', 400],
    ['GET', '?take=99999999999999999999', 200],
    ['GET', '?order=Name sideways', 400],
    ['GET', '?where=Name.Contains(5)', 400],
    ['GET', '?where=__proto__=1', 400],
    ['GET', '?where=CreatedTime>DateTime(2026,13,1)', 400]
  ])('the request %s %s returns %d', async (method, address, status, body) => {
    expect(await site.call(method, stations() + address, body)).toMatchObject({
      status,
      data: status < 400 ? expect.any(Array) : { Message: expect.any(String) }
    })
  })

  test('lists can be filtered and sorted by an unknown field that contains an object', async () => {
    const { data } = await site.call<Station>('POST', stations(), { Name: '屋面', Other: { Place: '顶板' } })
    // Comparing an object with a text or a number matches nothing, but must not fail either.
    // `Contains` does find text inside the object, and descending order puts this record first.
    for (const where of ['Other="顶板"', 'Other>5']) expect(await site.get(stations(), { where })).toEqual([])
    for (const query of ['where=Other.Contains("顶板")', 'order=Other desc&take=1'])
      expect(await site.call('GET', `${stations()}?${query}`)).toMatchObject({ data: [{ ID: data.ID }] })
    // It couldn't be converted to text, so no list that reads it would load any more.
    expect((await site.call('POST', stations(), { Name: '屋面', Other: [{ toString: 1 }] })).status).toBe(400)
    await site.call('DELETE', `${stations()}/${data.ID}`)
  })

  test('the pages and the count of a list include exactly the records that match its filter', async () => {
    // State 3 can't be set by clients, so records that other tests have posted don't disturb this
    // filter and exactly five of the setup's records match.
    const where = '1=1 and AuditStatus=3'
    const all = await site.get<Station[]>(stations(), { where, order: 'CreatedTime desc' })
    // The first page takes three of the five records and the second skips those three. Its `take`
    // of 100 goes past the end and returns the remaining two, so together they must equal the full
    // list, without gaps or repeats.
    const paged = [
      ...(await site.get<Station[]>(stations(), { where, order: 'CreatedTime desc', take: '3', skip: '0' })),
      ...(await site.get<Station[]>(stations(), { where, order: 'CreatedTime desc', take: '100', skip: '3' }))
    ]
    expect(all.map(({ Name }) => Name)).toEqual(['27层', '21层', '15层', '9层', '3层'])
    expect(paged).toEqual(all)
    expect(await site.get(`${stations()}/count`, { where })).toBe(all.length)
    expect(await site.get(`${stations()}/Count`, { where: 'AuditStatus=99' })).toBe(0)
    // A field name alone is no condition. It has to be refused, not treated as a filter that
    // matches everything or nothing.
    expect(await site.call('GET', `${stations()}?where=AuditStatus`)).toMatchObject({ status: 400, data: { Message: expect.any(String) } })
    expect((await site.call('GET', `${stations()}?take=-1`)).status).toBe(400)
  })

  test("users can't read or change records of another organisation through any endpoint", async () => {
    const refused = { status: 403, data: { Message: '项目内不存在该用户' } }
    expect(await site.call('GET', stations(foreign))).toEqual(refused)
    expect(await site.call('POST', stations(foreign), {})).toEqual(refused)
    // The public form of the URL leads to the same refusal, and so do endpoints that name the
    // project in a query or at the start of a key.
    expect(await site.call('GET', `/api/Public/${foreign}/ProjectSideStation`)).toEqual(refused)
    expect(await site.call('GET', `/api/CurrentUser/GetProjectMenuInfo?projectID=${foreign}`)).toEqual(refused)
    expect((await site.call('GET', `/api/RedisManage/GetValue?key=${foreign}mobilemenus`)).status).toBe(403)

    const boss = await server.logIn('boss')
    expect((await boss.call('GET', `/api/Pro/${project}/ProjectCurrencyMeeting`)).status).toBe(403)

    // The record is in the foreign project, but the requests name it under the user's own. Access
    // to the project in the URL isn't enough: the record has to belong to it, or it counts as
    // missing.
    const { ID } = server.rows.table('ProjectSideStation').insert(foreign, { ID: server.rows.newID() })
    expect((await site.call('PUT', `${stations()}/${ID}`, { Name: 'x' })).status).toBe(404)
    expect((await site.call('DELETE', `${stations()}/${ID}`)).status).toBe(404)
  })

  test('a user from outside the project can read the briefing of a QR code, and nothing else of it', async () => {
    const { newID, table } = server.rows
    const [briefing, other, station] = [newID(), newID(), newID()]
    table('ProjectSideStation').insert(project, { ID: station, Name: '塔吊' })
    // Two briefings get the same set of related records, so a list that returned those of the
    // wrong one would have two entries instead of one.
    for (const ID of [briefing, other]) {
      table('ProjectCurrencyMeeting').insert(project, { ID, Title: '交底', Other_ID: station })
      for (const entity of ['ProjectCurrencyMeetingDynamic', 'ProjectCurrencyMeetingReadRecord'])
        table(entity).insert(project, { ID: newID(), ReadType: 1, ProjectCurrencyMeeting_ID: ID })
    }
    const guest = await server.logIn('boss')
    // The address is appended directly to the entity: `/` and an ID give one briefing, while
    // `Dynamic` makes the name of another entity, `ProjectCurrencyMeetingDynamic`.
    const read = (address: string, where = '') =>
      guest.call<object>('GET', `/api/Public/${project}/ProjectCurrencyMeeting${address}?${new URLSearchParams({ where })}`)
    // The briefing links to a station, but the guest gets `null` for it, as a link must not open
    // other records of the project.
    expect(await read(`/${briefing}`)).toMatchObject({ status: 200, data: { Title: '交底', Other: null } })
    const about = `ProjectCurrencyMeeting_ID=GUID("${briefing}")`
    for (const list of ['Dynamic', 'ReadRecord']) {
      // The second filter is true for every record because of `or 1=1`. The guest must still get
      // just the one record of the named briefing, so the filter's text can't widen the result. A
      // filter that names no briefing is refused.
      for (const where of [`ReadType=1 and ${about}`, `${about} or 1=1`])
        expect((await read(list, where)).data).toEqual([expect.objectContaining({ ProjectCurrencyMeeting_ID: briefing })])
      expect((await read(list, 'ReadType=1')).status).toBe(403)
    }
    for (const address of ['', '/Count', '/New']) expect((await read(address)).status).toBe(403)
    expect((await guest.call('DELETE', `/api/Public/${project}/ProjectCurrencyMeeting/${briefing}`)).status).toBe(403)
  })

  test("a project member from another organisation can't read office records through a link", async () => {
    const { newID, table } = server.rows
    const [office, shared, contract, station] = [newID(), newID(), newID(), newID()]
    const { projects, projectMembers } = server.people
    // `office` is an organisation that `site` doesn't belong to, and `shared` is its project, in
    // which `site` is a member. The contract belongs to the office, the station to the project.
    projects.insert(office, { ID: shared, Name: '联合体项目', ProjectType: 0, CreatedBy: admin.UserID, CreatedTime: '' })
    projectMembers.insert(shared, { ID: newID(), UserID: site.UserID })
    table('OrzBusinessContract').insert(office, { ID: contract, ContractAmount: 5 })
    table('ProjectSideStation').insert(shared, { ID: station, Name: '塔吊' })
    // The same link in four forms: as an ID, in upper case, inside a JSON text and as a nested
    // object. All have to be refused, whereas an ID within a sentence, as in the remark below, is
    // plain text and is accepted.
    for (const link of [
      { Contract_ID: contract },
      { Contract_ID: contract.toUpperCase() },
      { Contracts: `["${contract}"]` },
      { Contract: { ID: contract } }
    ])
      expect((await site.call('POST', stations(shared), link)).status).toBe(400)
    expect((await site.call('POST', stations(shared), { Remark: `见 /detail?ID=${contract}` })).status).toBe(200)
    // A colleague has linked it.
    const { ID } = table('ProjectSideStation').insert(shared, { ID: newID(), Contract_ID: contract, Station_ID: station })
    // Sending back a link that the record already has must not block the edit. The answer resolves
    // the station of the shared project but gives `null` for the contract.
    const { data } = await site.call('PUT', `${stations(shared)}/${ID}`, { Name: '施工电梯', Contract_ID: contract })
    expect(data).toMatchObject({ Name: '施工电梯', Contract: null, Station: { Name: '塔吊' } })
    // A filter can't reach through the link either. A match would tell the user the amount without
    // showing the contract.
    expect(await site.get(stations(shared), { where: 'Contract.ContractAmount=5' })).toEqual([])
  })

  test('requests without a project, and links to records of another one, reveal nothing of them', async () => {
    const { newID, table } = server.rows
    table('ProjectSaveAssessTemplate').insert(newID(), { ID: newID(), AssessType: 0, Name: '别家的考核' })
    expect(await site.get('/api/ProjectSaveAssess/Template')).toEqual([])
    // The contract with the amount is in the foreign project, and one in the user's project refers
    // to it. The total that would be derived from it has to be absent, not merely zero.
    const { ID } = table('ProjectContract').insert(foreign, { ID: newID(), ContractSignedMoney: 5 })
    table('ProjectContract').insert(project, { ID: newID(), DataType: 1, ProjectContract_ID: ID })
    const [change] = await site.get<object[]>(`/api/Pro/${project}/ProjectAlteration`)
    expect(change).not.toHaveProperty('ContractTotalAmout')
    const client = table('OrzCommissionedUnit').insert(newID(), { ID: newID(), Name: '别家的客户' })
    const { ID: station } = table('ProjectSideStation').insert(project, { ID: newID(), Client_ID: client.ID, ClientName: '某客户' })
    expect(await site.get(`${stations()}/${station}`)).toMatchObject({ ClientName: '某客户' })
  })

  test("users know only the names of their organisation's other projects", async () => {
    const { newID, table } = server.rows
    const { ID } = server.people.projects.insert(admin.OrzID, {
      ...{ ID: newID(), Name: '档案馆新馆', ProjectType: 0, CreatedBy: admin.UserID, CreatedTime: '' },
      ...{ Description: '保密' }
    })
    const office = `/api/Orz/${admin.OrzID}`
    const label = { ID, Name: '档案馆新馆' }
    const { data: visit } = await site.call('POST', `${office}/OrzCustomerVisitRecord`, { ProjectInfo_ID: ID })
    expect(visit).toMatchObject({ ProjectInfo: label })
    // `toContainEqual` compares the whole entry, so the project may appear with its ID and name
    // and nothing more. The search for the description's text then covers both answers at any
    // depth.
    const { data: listed } = await site.get<{ data: object[] }>(`${office}/ProjectInfo/ProjectList`, { projectType: '5' })
    expect(listed).toContainEqual(label)
    expect(JSON.stringify([visit, listed])).not.toContain('保密')
    expect((await site.call('PUT', `/api/Pro/${admin.OrzID}/ProjectInfo/${ID}/Relation`, { RelationComponent: '[]' })).status).toBe(404)

    // The approval has no tasks, so nothing in it involves `site`, and its project is one that
    // `site` isn't a member of. It has to look as if it didn't exist.
    const approval = { ID: newID(), ProjectInfo_ID: ID, Organization_ID: admin.OrzID, WorkFlowInstanceTasks: [], PrimaryKeyValue: newID() }
    table('SystemWorkFlowInstance').insert('', approval)
    expect((await site.call('GET', `/api/SystemWorkFlowInstance/${approval.ID}`)).status).toBe(404)
  })

  test('invalid and oversized records are rejected', async () => {
    const count = () => site.get(`${stations()}/Count`)
    const before = await count()
    // An object nested 2,000 levels deep, which is valid JSON and small, so the limit on size
    // doesn't catch it. The filter of 15,000 brackets below tests the same for the parser of
    // filters: both must end in 400.
    const endless = JSON.parse(`${'{"a":'.repeat(2000)}1${'}'.repeat(2000)}`)
    for (const body of [null, 5, 'x', [], {}, undefined, endless]) expect((await site.call('POST', stations(), body)).status).toBe(400)
    expect((await site.call('POST', stations(), { Name: 'x'.repeat(11_000_000) })).status).toBe(413)
    expect((await site.call('GET', `${stations()}?where=${'('.repeat(15_000)}`)).status).toBe(400)
    expect(await count()).toBe(before)
  })

  test("a record is rejected if it would belong to no project, or a project's record to an organisation", async () => {
    const send = async (method: string, path: string, body: object) => (await site.call(method, `/api/${path}`, body)).status
    // The organisation's ID is well formed and the user belongs to it, so checking the format or
    // the membership isn't enough: the ID must be that of a project.
    for (const none of ['', '00000000-0000-0000-0000-000000000000', site.OrzID]) {
      expect(await send('POST', `Pro/${none}/ProjectSideStation`, { Name: 'x' })).toBe(400)
      expect(await send('PUT', `CostPro/${none}/CostProjectInfo`, { Name: 'x' })).toBe(400)
    }
    // As a member of an organisation, a guest could read all its records.
    const guest = server.people.users.insert('', { ID: server.rows.newID(), UserName: '外人' })
    expect(await send('POST', `Pro/${site.OrzID}/ProjectMember`, { SysUser: { UserID: guest.ID } })).toBe(400)
  })

  test('missing endpoints return 501', async () => {
    const { status, data } = await site.call<{ Message: string }>('GET', `/api/Pro/${project}/NoSuchEntity`)
    expect([status, data.Message]).toEqual([501, expect.stringContaining('NoSuchEntity')])
    expect((await site.call('POST', `${stations()}/NoSuchAction`, {})).status).toBe(501)
    expect((await site.call('POST', `/api/Pro/Gobal/${project}/Role`, { Name: '经理' })).status).toBe(501)
  })

  test('several writes are stored in one transaction', async () => {
    // Imported here and not at the top, because the restart test has cleared the module cache. An
    // import at the top would give the instance from before it, not the one loaded since.
    const { runInTransaction } = await import('./transaction')
    const { newID, table } = server.rows
    const drafts = table<{ ID: string; Name: string }>('Draft')
    const kept = drafts.insert('', { ID: newID(), Name: '原样' })
    const failing = () =>
      runInTransaction(() => {
        drafts.insert('', { ID: newID(), Name: '多余' })
        drafts.update(kept.ID, { Name: '改过' })
        throw new Error('half way')
      })
    // The error has to reach the caller, and the table must then hold just the first draft with
    // its old name: both the insert and the update before the error are undone.
    expect(failing).toThrow('half way')
    expect(drafts.all()).toEqual([kept])
  })
})

describe('people', () => {
  test('a user can be added to a project only once, and removed again', async () => {
    const { users, organisations } = server.people
    const guest = users.insert('', { ID: server.rows.newID(), UserName: '新同事' })
    const members = `/api/Pro/${project}/ProjectMember`
    const home = organisations.find(admin.OrzID)
    // The request names the user and the organisation by ID only. The answer has to contain their
    // names, looked up by the server.
    const place = { SysUser: { UserID: guest.ID }, Projectepart: { ID: home?.ID } }
    const added = await admin.call<Member>('POST', members, place)
    expect(added.data).toMatchObject({ SysUser: { UserName: '新同事' }, Projectepart: { Name: home?.Name }, ProjectRole: null })
    expect(await admin.call('POST', members, place)).toEqual({ status: 400, data: { Message: '该成员已在项目中' } })

    const listed = () => site.get<Member[]>(`/api/Pro/Gobal/${project}/Member`, { where: 'SysUser.UserName="新同事"' })
    expect(await listed()).toHaveLength(1)
    await admin.call('DELETE', `${members}/${added.data.ID}`)
    expect(await listed()).toEqual([])

    // This is the membership that the setup inserted for `site`. Users can't remove themselves
    // from a project, so the request gets 400 and later tests still have access.
    const own = (await site.get<Member[]>(`/api/Pro/Gobal/${project}/Member`)).find(({ SysUser }) => SysUser.UserID === site.UserID)
    expect((await site.call('DELETE', `${members}/${own?.ID}`)).status).toBe(400)
  })

  test('users can edit only their own account, and the response contains no password hash', async () => {
    expect((await site.call('PUT', `/api/User/${admin.UserID}`, { UserName: 'x' })).status).toBe(403)
    // The phone number is stored, while the ID and the roles in the same request are ignored and
    // don't make it fail.
    const { data } = await site.call<object>('PUT', `/api/User/${site.UserID}`, { Phone: '13900000000', ID: 'x', Roles: 'all' })
    expect(data).toMatchObject({ UserID: site.UserID, UserName: expect.any(String), Phone: '13900000000' })
    expect(JSON.stringify(data)).not.toMatch(/Hash|Salt|Roles/)
    for (const wrong of [{ UserName: '' }, { UserName: ' ' }, { UserName: null }, { UserName: {} }, { Phone: ['139'] }])
      expect((await site.call('PUT', `/api/User/${site.UserID}`, wrong)).status).toBe(400)
  })

  test("a project's home menu is stored as text, and never replaces one that the user hasn't seen", async () => {
    const key = `${project}mobilemenus`
    const read = async () => JSON.parse(await admin.get('/api/RedisManage/GetValue', { key }))
    const store = async (value: string, BaseRevision?: string) =>
      (await site.call('POST', `/api/RedisManage/SetValue?key=${key}`, { key, value, BaseRevision })).status
    // A menu that was never stored has no value but does have a revision. The first write can
    // therefore be bound to it, and a second write with the same revision gets 409.
    const before = await read()
    expect(before.value).toBeUndefined()
    expect([await store('[]', before.Revision), await store('[1]', before.Revision)]).toEqual([200, 409])
    // The array's items are awaited in order: one write with the current revision, then one
    // without, which replaces the menu in any case. `site` writes and `admin` reads, so the menu
    // is shared by the project.
    expect([await store('[2]', (await read()).Revision), await store('[3]')]).toEqual([200, 200])
    expect(await read()).toMatchObject({ value: '[3]' })
  })
})

test('a notice reaches only its recipients, and each of them marks it as read separately', async () => {
  const { notify } = await import('./areas/core/notices')
  const sender = server.people.users.find(admin.UserID)
  if (!sender) throw new Error('Nobody to send')
  const boss = await server.logIn('boss')
  const notice = notify(sender, project, [site.UserID, boss.UserID], { Title: '请尽快处理', RecordID: 'r' })
  const unread = (who: Caller) =>
    who.get('/api/SystemNotice/GetCountByUserID', { where: '1=1', isRead: 'false', IsOrz: 'true', take: '500' })
  expect([await unread(site), await unread(boss), await unread(admin)]).toEqual([1, 1, 0])

  // `admin` sent the notice but isn't a recipient, so it can't be marked as read from that
  // account.
  expect((await admin.call('PUT', `/api/SystemNotice/${notice.ID}`)).status).toBe(404)
  await site.call('PUT', `/api/SystemNotice/${notice.ID}`)
  expect([await unread(site), await unread(boss)]).toEqual([0, 1])
  expect(await site.get('/api/SystemNotice/GetListByUserID', { isRead: 'true' })).toMatchObject([
    { Title: '请尽快处理', ProjectInfo_ID: project }
  ])

  const organisation = server.people.projects.scopeOf(project)
  // `newest` is the first of the three new notices, the newest that the user is taken to have
  // seen. With the one from above, the user now has four unread.
  const [newest] = [1, 2, 3].map(() => notify(sender, project, [boss.UserID], { Title: '请确认' }))
  const readAll = (seen: object) => boss.call('PUT', '/api/SystemNotice/AllRead', { IsOrz: true, ...seen })
  // Another organisation's ID marks nothing, so four remain. With the right organisation and
  // `Seen_ID`, the notices up to and including that one are marked, which leaves two. Without
  // either, all are.
  await readAll({ WorkNav_ID: 'another organisation' })
  expect(await unread(boss)).toBe(4)
  await readAll({ WorkNav_ID: organisation, Seen_ID: newest?.ID })
  expect(await unread(boss)).toBe(2)
  expect(await readAll({})).toEqual({ status: 200, data: '已全部设为已读' })
  expect(await unread(boss)).toBe(0)
})
