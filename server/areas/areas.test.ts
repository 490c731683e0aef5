/*
 * Checks the rules of the single record types by sending requests as two users and comparing the
 * responses. `beforeAll` starts the server and fills the shared variables; `add` and `names` then
 * create and list records of one project, while `insert` writes to a table without a request. The
 * tests share this project and its records, so a list that is compared exactly depends on what
 * earlier tests have left behind. The first test, for instance, needs a project without folders.
 */
import { beforeAll, expect, test, vi } from 'vitest'
import { editConflict } from '@/utils/request/error'
import { gatehouse as gate } from '../../scripts/models'
import { tower as plan } from '../../scripts/models-tower'
import { type Caller, startServer } from '../testing'

/**
 * Also serves as a well-formed ID that belongs to no record or user, where a test needs a parent
 * or a person that doesn't exist.
 */
const project = '11111111-2222-4333-8444-555555555555'
const api = `/api/Pro/${project}`

/**
 * Stores a record without the checks of the endpoints, so that a test can create what a request
 * couldn't. An ID in `record` replaces the new one.
 */
let insert: (entity: string, record: Record<string, unknown>) => { ID: string }
/**
 * Two sessions, so that one user can change what the other still has on the screen. Only `site` is
 * added to the project by `addProject`.
 */
let admin: Caller
let site: Caller

/**
 * The fields that tests read by name. Others are `unknown` and can only be compared.
 */
interface Saved {
  ID: string
  Name: string
  [field: string]: unknown
}

// The order matters: `insert` needs the tables of the started server, and `addProject` needs the
// logged-in `site`.
beforeAll(async () => {
  const { addProject, logIn, rows } = await startServer()
  insert = (entity, record) => rows.table(entity).insert(project, { ID: rows.newID(), ...record })
  admin = await logIn('admin')
  site = await logIn('site')
  addProject(project, site)
})

/**
 * Creates a record as `site`. The status isn't checked, so a rejected record only shows later,
 * when its ID is missing.
 */
const add = async (entity: string, record: object) => (await site.call<Saved>('POST', `${api}/${entity}`, record)).data
/**
 * Keeps the order of the response, so tests can also compare how a list is sorted. The default
 * filter matches every record.
 */
const names = async (entity: string, where = '1=1') => (await site.get<Saved[]>(`${api}/${entity}`, { where })).map(({ Name }) => Name)

test("folders can contain folders and files but not themselves, and deleted ones aren't listed", async () => {
  const outer = await add('ProjectFileClass', { Name: '监理', Parent: null })
  const inner = await add('ProjectFileClass', { Name: '旁站', Parent: { ID: outer.ID } })
  expect(inner).toMatchObject({ Parent: { Name: '监理' }, Parent_ID: outer.ID })
  // Sent as `length` and found below with `Length=12`: the case of the field name makes no
  // difference.
  await add('ProjectFiles', { Name: '记录', length: 12, ProjectFileClass: inner })
  await add('ProjectFiles', { Name: '散放', ProjectFileClass: null })

  // The four filters cover both spellings of the comparison, `=` and `==`, a missing parent, and
  // fields that are reached through a related record.
  expect(await names('ProjectFileClass', 'Recycle=false And Parent = null')).toEqual(['监理'])
  expect(await names('ProjectFileClass', `Recycle=false And Parent.ID=Guid("${outer.ID}")`)).toEqual(['旁站'])
  expect(await names('ProjectFiles', 'Recycle=false and ProjectFileClass==null')).toEqual(['散放'])
  expect(await names('ProjectFiles', 'ProjectFileClass.Name="旁站" and Length=12')).toEqual(['记录'])

  // This would close a circle: `inner` is already below `outer`.
  expect((await site.call('PUT', `${api}/ProjectFileClass/${outer.ID}`, { Parent: { ID: inner.ID } })).status).toBe(400)
  expect((await site.call('PUT', `${api}/ProjectFileClass/${outer.ID}`, { Parent: { ID: outer.ID } })).status).toBe(400)

  // Clients send the whole record, and change either the parent or its ID.
  const back = async (changed: object) =>
    (await site.call<Saved>('PUT', `${api}/ProjectFileClass/${inner.ID}`, { ...inner, ...changed })).data.Parent_ID
  // `inner` still contains the old Parent_ID, so the emptied Parent must win. In the next line
  // Parent is null as stored, and the differing Parent_ID wins. In the last, neither differs from
  // the stored record and the folder stays where it is.
  expect(await back({ Parent: null })).toBeNull()
  expect(await back({ Parent: null, Parent_ID: outer.ID })).toBe(outer.ID)
  expect(await back({ Name: '旁站记录' })).toBe(outer.ID)

  // Gives the folder a subfolder besides its file. Both must disappear from the lists together
  // with it.
  await add('ProjectFileClass', { Name: '夜间', Parent: inner })
  await site.call('DELETE', `${api}/ProjectFileClass/${inner.ID}`)
  expect(await names('ProjectFileClass')).toEqual(['监理'])
  expect(await names('ProjectFiles')).toEqual(['散放'])
  // The attachment is needed: without one, archiving would also fail with 400, and the test
  // couldn't tell whether the deleted folder was the reason.
  const station = await add('ProjectSideStation', { Name: '浇筑', AnnexFile: '[{"FileID":"a","FileName":"记录"}]' })
  expect((await site.call('POST', `${api}/ProjectSideStation/${station.ID}/File/${inner.ID}`)).status).toBe(400)
  // Lists of this record type leave out deleted records without a filter.
  const photo = await add('ProjectOtherFile', { Name: '照片', FileType: 1 })
  await site.call('DELETE', `${api}/ProjectOtherFile/${photo.ID}`)
  expect(await names('ProjectOtherFile')).toEqual([])
  expect(await site.get(`/api/${project}/EngineeringData/Class`)).toEqual([{ ClassID: outer.ID, ParentClassID: null, ClassName: '监理' }])
  // Another user's page may still show the deleted folder. Nothing can be added to it.
  for (const [entity, place] of Object.entries({ ProjectFileClass: { Parent: inner }, ProjectFiles: { ProjectFileClass: inner } }))
    expect((await site.call('POST', `${api}/${entity}`, { Name: '迟到', ...place })).data).toEqual({ Message: '该文件夹不存在或已被删除' })
})

test.each(['ProjectPlan', 'ProjectNewPlan', 'ProjectBuilding', 'ProjectFileClass'])(
  "a %s can't be moved below itself, its child or a missing record",
  async entity => {
    const outer = await add(entity, { Name: '外' })
    const inner = await add(entity, { Name: '内', Parent_ID: outer.ID })
    // In this order: the record itself, its child, and an ID that no record of this type has.
    for (const Parent_ID of [outer.ID, inner.ID, project])
      expect((await site.call('PUT', `${api}/${entity}/${outer.ID}`, { Parent_ID })).status).toBe(400)
    // The child goes too. Plan items left here would appear in the exact lists of the test that
    // moves them.
    expect((await site.call('DELETE', `${api}/${entity}/${outer.ID}`)).status).toBe(200)
  }
)

// Each row names a record type and then what is added below it, level by level, with the field
// that contains the parent's ID. For ProjectPlan, the same pair twice creates a child and a
// grandchild.
test.each<[entity: string, ...below: [entity: string, field: string][]]>([
  ['ProjectFileClass', ['ProjectFileClass', 'Parent_ID'], ['ProjectFiles', 'ProjectFileClass_ID']],
  ['ProjectOtherFileClass', ['ProjectOtherFile', 'ProjectOtherFileClass_ID']],
  ['ProjectBuilding', ['ProjectBuilding', 'Parent_ID'], ['ProjectBuildingProgress', 'ProjectBuilding_ID']],
  ['ProjectPlan', ['ProjectPlan', 'Parent_ID'], ['ProjectPlan', 'Parent_ID']],
  ['SafetyFundPlan', ['SafetyFundPlan', 'Parent_ID']],
  [
    'ProjectActualMeasurement',
    ['ProjectActualMeasurementItem', 'ProjectActualMeasurement_ID'],
    ['ProjectActualMeasurementRecored', 'ProjectActualMeasurementItem_ID']
  ],
  ['ProjectOnlineMeeting', ['ProjectOnlineMeetingDynamic', 'ProjectOnlineMeeting_ID']],
  ['ProjectCurrencyMeeting', ['ProjectCurrencyMeetingDynamic', 'ProjectCurrencyMeeting_ID']],
  ['ProjectOther', ['ProjectOtherTaskReply', 'ProjectOther_ID']],
  ['ProjectModelViewport', ['ProjectModelCommentReply', 'ProjectModelViewport_ID']]
])("a %s can be edited, but not deleted, from a page that doesn't show what a colleague has just added to it", async (entity, ...below) => {
  const { ID } = await add(entity, { Name: '外' })
  const address = `${api}/${entity}/${ID}`
  let parent = ID
  let seen: Saved | undefined
  for (const [child, field] of below) {
    // Read before each addition, so that in the end `seen` lacks only the deepest record. For
    // ProjectBuilding, it was read when the inner building existed, but not yet the progress below
    // it.
    seen = await site.get<Saved>(address)
    const { data } = await admin.call<Saved>('POST', `${api}/${child}`, { Name: '内', [field]: parent })
    parent = data.ID
  }
  const remove = async (record?: Saved) => (await site.call('DELETE', `${address}?BaseRevision=${record?.Revision}`)).status
  expect(await remove(seen)).toBe(409)
  // The outdated revision that has just blocked the deletion is good enough for an edit. The
  // response brings a newer revision, with which the record can be deleted below.
  const edited = await site.call<Saved>('PUT', address, { Name: '改', BaseRevision: seen?.Revision })
  // The page may not have loaded the record again after the user's own additions.
  const [last, field = ''] = below[0] ?? [entity]
  await add(last, { Name: '自己的', [field]: ID })
  expect([edited.status, await remove(edited.data)]).toEqual([200, 200])
  // `parent` now holds the ID of the deepest record, which must be gone although only the
  // outermost was deleted.
  expect((await admin.call('GET', `${api}/${below.at(-1)?.[0]}/${parent}`)).status).toBe(404)
})

test("a record's attachments are archived once, in the folders of its menu path", async () => {
  const files = [
    { FileID: 'a', FileName: '照片', Suffix: '.jpg', Length: 5 },
    { FileID: 'b', FileName: '表格', Suffix: '.xls', Length: 6 }
  ]
  const bare = await add('ProjectVisitsg', { Name: '无附件' })
  const full = await add('ProjectVisitsg', { Name: '巡视', AnnexFile: JSON.stringify(files) })
  // The path begins with a slash. `ensureFolder` skips the empty part before it, which leaves two
  // folders: 现场 and, inside it, 巡视记录.
  const archive = ({ ID }: Saved) => site.call('PUT', `${api}/ProjectVisitsg/${ID}/AutoArchive`, { path: '/现场/巡视记录' })

  expect(await archive(bare)).toEqual({ status: 400, data: { Message: '无附件没有需要归档的文件!' } })
  expect(await archive(full)).toMatchObject({ status: 200, data: { IsArchive: true } })
  expect(await archive(full)).toEqual({ status: 400, data: { Message: '巡视已归档,不需要重复归档操作！' } })
  expect(await names('ProjectFiles', 'ProjectFileClass.Name="巡视记录"')).toEqual(['照片', '表格'])
  // All three calls resolved the path, because that happens before `archive` checks the record.
  // There is still one folder, since `ensureFolder` reuses one with the same name and parent.
  expect(await names('ProjectFileClass', 'Parent!=null and Parent_ID!=null and Name="巡视记录"')).toHaveLength(1)

  const [folder] = await site.get<Saved[]>(`${api}/ProjectFileClass`, { where: 'Name="巡视记录"' })
  // Takes both documents out of the kept folders. `IsArchive` is computed from them, so the record
  // no longer counts as archived and the same request succeeds again, with a new folder.
  await site.call('DELETE', `${api}/ProjectFileClass/${folder?.ID}`)
  expect(await names('ProjectVisitsg', 'IsArchive=true')).toEqual([])
  expect((await archive(full)).status).toBe(200)
})

test('plan items can be moved up, down and to another level, but not from an outdated page', async () => {
  const ids: Record<string, string> = {}
  for (const Name of ['甲', '乙', '丙']) ids[Name] = (await add('ProjectPlan/New', { Name })).ID
  // Returns only the status. The effect of a move is read from the list afterwards.
  const act = async (name: string, action: string) => (await site.call('POST', `${api}/ProjectPlan/${ids[name]}/${action}`)).status

  expect(await act('丙', 'MoveUpDown/0')).toBe(200)
  expect(await names('ProjectPlan/New')).toEqual(['甲', '丙', '乙'])
  // 甲 is the first item: there is nothing above it to change places with, and no preceding item
  // that could become its parent.
  expect(await act('甲', 'MoveUpDown/0')).toBe(400)
  expect(await act('甲', 'LevelUpDown/3')).toBe(400)

  // The order is 甲, 丙, 乙, so 乙 goes below 丙, the item before it. The opposite action puts it back
  // behind its former parent.
  await act('乙', 'LevelUpDown/3')
  expect(await names('ProjectPlan/New', 'Parent.Name="丙"')).toEqual(['乙'])
  await act('乙', 'LevelUpDown/2')
  expect(await names('ProjectPlan/New', 'Parent=null')).toEqual(['甲', '丙', '乙'])
  // Going below 甲 and back again must leave 丙 directly behind 甲, not at the end of the list.
  await act('丙', 'LevelUpDown/3')
  await act('丙', 'LevelUpDown/2')
  expect(await names('ProjectPlan/New', 'Parent=null')).toEqual(['甲', '丙', '乙'])

  // A filtered list hides the neighbour in between. From a page that still shows the old order nothing moves.
  const past = `MoveUpDown/0?Neighbour_ID=${ids.甲}`
  // The two calls run one after the other. The first takes 乙 past both 丙 and 甲 to the top; the
  // second repeats it when 乙 is already above 甲, which is a conflict.
  expect([await act('乙', past), await act('乙', past)]).toEqual([200, 409])
  const fromTop = 'LevelUpDown/3?SeenState='
  expect([await act('丙', fromTop), await act('丙', fromTop)]).toEqual([200, 409])
  expect(await names('ProjectPlan/New', 'Parent=null')).toEqual(['乙', '甲'])

  // A colleague has just moved 甲 between the two.
  ids.丁 = (await add('ProjectPlan/New', { Name: '丁' })).ID
  // The order is 乙, 甲, 丁. The request names 乙, the neighbour that the user sees, so 丁 goes there
  // although 甲 is now directly above it.
  expect(await act('丁', `LevelUpDown/3?SeenState=&Neighbour_ID=${ids.乙}`)).toBe(200)
  expect(await names('ProjectPlan/New', 'Parent.Name="乙"')).toEqual(['丁'])
})

test('only the responsible users can reply to an issue, and only its creator can review the replies', async () => {
  const boss = await startServer().then(({ logIn }) => logIn('boss'))
  const issues = `${api}/ProjectQS`
  const { data: issue } = await admin.call<Saved>('POST', `${issues}/CreateQSProblem`, {
    Title: '临边无防护',
    QSType: '安全',
    AuditStatus: 3
  })
  // Reduces a response to one comparable value: the message if there is one, otherwise the
  // record's AuditStatus, or the HTTP status of a failure without a message.
  const act = async (who: Caller, method: string, action: string, body?: object) => {
    const { status, data } = await who.call<Saved & { Message?: string }>(method, `${issues}/${issue.ID}/${action}`, body)
    return data.Message ?? (status === 200 ? data.AuditStatus : status)
  }
  const people = { QSProblemMembers: [{ UserID: site.UserID, UserName: 'site' }], Deadline: '2026-03-09' }

  // The result is 0 although the issue was created with an AuditStatus of 3 in the request:
  // clients can't choose the status.
  expect(await act(admin, 'PUT', 'EditQSProblem', { Title: '临边无防护栏' })).toBe(0)
  expect(await act(admin, 'POST', 'PostQSProblem')).toBe('请选择责任人')
  expect(await act(admin, 'POST', 'PostQSProblem', { QSProblemMembers: [{ UserID: project }] })).toBe('所选人员不在该组织或项目中')
  expect(await act(admin, 'POST', 'PostQSProblem', people)).toBe(1)
  expect(await act(admin, 'POST', 'PostQSProblem', people)).toBe('该问题已经发布，无需重复发布')
  expect(await act(admin, 'PUT', 'EditQSProblem', { Title: 'x' })).toBe('仅未发布的问题可以修改！')

  // The issue's ID takes the place of the project's in the URL of its replies.
  const answers = `/api/Pro/${issue.ID}/QSFeedback`
  expect((await boss.call('GET', answers)).status).toBe(403)
  expect(await admin.call('POST', answers, { Description: '已整改' })).toMatchObject({
    status: 403,
    data: { Message: '只有责任人可以反馈' }
  })
  const { data: first } = await site.call<Saved>('POST', answers, { Description: '已加装' })
  expect(await act(site, 'GET', 'GetQSProblemOnly')).toBe(2)
  // One reply is already waiting for its review. Until that is decided or the reply is deleted,
  // another one is a conflict.
  expect((await site.call('POST', answers, { Description: '再次反馈' })).status).toBe(409)
  expect((await site.call('POST', `${answers}/${first.ID}/RegQSProblemFeedback?isPass=true`)).status).toBe(403)
  expect(await admin.call('POST', `${answers}/${first.ID}/RegQSProblemFeedback?isPass=false`)).toMatchObject({ data: { AuditStatus: 4 } })
  expect(await act(site, 'GET', 'GetQSProblemOnly'), 'it waits for another answer').toBe(1)
  expect((await site.call('PUT', `${answers}/${first.ID}`, { Description: 'x' })).status).toBe(409)
  const { data: second } = await site.call<Saved>('POST', answers, { Description: '已补' })
  expect((await admin.call('DELETE', `${answers}/${second.ID}`)).status).toBe(403)
  // Withdrawing the waiting reply sets the issue back from 2 to 1, so that it can be answered
  // again.
  await site.call('DELETE', `${answers}/${second.ID}`)
  expect(await act(site, 'GET', 'GetQSProblemOnly')).toBe(1)
  expect((await site.call('POST', answers, { Description: '已补齐' })).status).toBe(200)
  // The rejected reply and the newest one. The withdrawn reply no longer counts.
  expect(await site.get(answers)).toHaveLength(2)

  // Must be read before the reply is edited below, because the test needs a revision that is older
  // than this edit.
  const { Revision: BaseRevision } = await site.get<Saved>(`${issues}/${issue.ID}/GetQSProblemOnly`)
  const [last] = (await site.get<Saved[]>(answers)).filter(({ AuditStatus }) => AuditStatus === 0)
  await site.call('PUT', `${answers}/${last?.ID}`, { Description: '还没有补，下周再说' })
  expect(await act(admin, 'POST', 'PassQSProblem', { BaseRevision }), 'a reply has changed').toBe(editConflict)
  // This request names no revision, so the edited reply doesn't stop it.
  expect(await act(site, 'POST', 'PassQSProblem')).toBe(3)
  expect(await act(site, 'POST', 'PassQSProblem')).toBe('该问题已经完成，无需重复完成!')

  expect((await admin.call('DELETE', `${issues}/${issue.ID}/DelQSProblem`)).status).toBe(200)
  for (const method of ['GET', 'POST']) expect((await site.call(method, answers, method === 'POST' ? {} : undefined)).status).toBe(404)
})

test('customers are listed below their area, and saving their contacts replaces all of them', async () => {
  const orz = `/api/Orz/${admin.OrzID}`
  const post = async (record: object) => (await admin.call<Saved>('POST', `${orz}/OrzCommissionedUnit`, record)).data
  const top = await post({ Name: '滨江区', Parent_ID: null })
  const unit = await post({ Name: '城投集团', Parent_ID: top.ID })
  expect(unit).toMatchObject({ Parent: { Name: '滨江区' }, Organization_ID: admin.OrzID })
  // The filter spells the field `parent_Id`, and the customer appears only inside its area, not as
  // an entry of its own.
  expect(await admin.get(`${orz}/OrzCommissionedUnit/NewGet`, { where: '1=1 and parent_Id=null', take: '20' })).toMatchObject({
    List: [{ Name: '滨江区', Children: [{ Name: '城投集团' }] }]
  })

  const contacts = `${orz}/OrzCommissionedContact/${unit.ID}`
  await admin.call('POST', contacts, { param: [{ Name: '甲' }, { Name: '乙' }], id: unit.ID })
  expect(await admin.get(`${orz}/OrzCommissionedUnit/${unit.ID}`)).toMatchObject({
    OrzCommissionedContacts: [{ Name: '甲' }, { Name: '乙' }]
  })
  expect(await admin.call('PUT', contacts, { param: [] })).toMatchObject({ data: { OrzCommissionedContacts: [] } })
  // The area still contains a customer. Unlike folders or plan items, it isn't deleted together
  // with what is below it.
  expect((await admin.call('DELETE', `${orz}/OrzCommissionedUnit/${top.ID}`)).status).toBe(400)
})

test('responses contain related records by ID, and the link stays when a client sends the whole record back', async () => {
  const office = `/api/Orz/${admin.OrzID}`
  const post = async (entity: string, record: object) => (await admin.call<Saved>('POST', `${office}/${entity}`, record)).data
  const [unit, other] = [
    await post('OrzCommissionedUnit', { Name: '澄江置业' }),
    await post('OrzCommissionedUnit', { Name: '北苑人才住房' })
  ]
  const visit = await post('OrzCustomerVisitRecord', { VisitContent: '回访', OrzCommissionedUnit_ID: unit.ID })
  expect(visit.OrzCommissionedUnit).toMatchObject({ Name: '澄江置业' })

  const address = `${office}/OrzCustomerVisitRecord`
  // Sends back the embedded customer under its old name as well. After the renaming, the filter
  // finds the visit by the new name, so the link is kept by ID and not as a copy.
  await admin.call('PUT', `${address}/${visit.ID}`, { ...visit, VisitContent: '续签' })
  await admin.call('PUT', `${office}/OrzCommissionedUnit/${unit.ID}`, { Name: '澄江集团' })
  const find = (where: string) => admin.get<Saved[]>(address, { where })
  expect(await find('OrzCommissionedUnit.Name.Contains("集团")')).toMatchObject([
    { VisitContent: '续签', OrzCommissionedUnit: { Name: '澄江集团' } }
  ])

  // Only the embedded record is sent here, without its ID field. The link must follow it.
  await admin.call('PUT', `${address}/${visit.ID}`, { OrzCommissionedUnit: other })
  expect(await find(`OrzCommissionedUnit.ID=GUID("${other.ID}")`)).toMatchObject([{ OrzCommissionedUnit_ID: other.ID }])
  expect(await find(`OrzCommissionedUnit.ID=GUID("${unit.ID}")`)).toEqual([])
})

test('elements with the same ID in two models have separate costs and records', async () => {
  const [tower, gatehouse] = [plan, gate].map(({ stem }) => insert('ProjectModel', { DBName: stem }).ID) as [string, string]
  // Refers to the element of one model only. The other model has an element with the same ID, for
  // which the list of related records must stay empty.
  insert('ProjectProcessPlan', { RelationComponent: JSON.stringify([{ ModelID: tower, ID: '20004' }]) })
  const of = (modelID: string) =>
    Promise.all([
      site.get(`${api}/ProjectModel/20004/CostInfo`, { modelID }),
      site.get(`${api}/ComponentRelationModule/20004/GetModule`, { modelID })
    ])
  expect(await of(tower)).toMatchObject([[{ InventoryName: '直形墙' }], [{ TableName: 'ProjectProcessPlans' }]])
  expect(await of(gatehouse)).toMatchObject([[{ InventoryName: '平板' }], []])
})

test('a filter with an unknown field is rejected, wherever the field is', async () => {
  // This worker makes the left side of the `Or` below true. The misspelled field on the right must
  // be reported nevertheless.
  await add('ProjectWorker', { Name: '牛大壮' })
  const ask = (where: string) => site.call<Saved>('GET', `${api}/ProjectWorker?${new URLSearchParams({ where })}`)
  expect(await ask('IsArchive=true')).toEqual({ status: 200, data: [] })
  for (const where of ['Nmae="牛大壮"', 'Name="牛大壮" Or Nmae.Contains("牛")'])
    expect(await ask(where)).toMatchObject({ status: 400, data: { Message: '查询条件有误：没有“Nmae”字段' } })
})

test('invalid values are rejected, and the list can still be loaded', async () => {
  // The last request ends in an unexpected error, which `app.onError` logs. The rejected values
  // before it are answered without a log entry.
  vi.spyOn(console, 'error').mockReturnValue()
  const point = await add('ProjectInspectionPoint', { Name: '塔机', PointType: 1 })
  const save = async (fields: object) => (await site.call('PUT', `${api}/ProjectInspectionPoint/${point.ID}`, fields)).status
  for (const wrong of [5, {}, 'x']) expect(await save({ ProjectHazardSourceIDs: wrong })).toBe(400)
  expect(await names('ProjectInspectionPoint')).toContain('塔机')

  // Users can't correct what the server itself has got wrong.
  const broken = insert('ProjectInspectionPoint', { ProjectHazardSourceIDs: 5, ProjectInspectionPointQSProblems_ID: 5 })
  // The sent value is fine and the stored ones are broken, so the response is 500 and not 400.
  expect((await site.call('PUT', `${api}/ProjectInspectionPoint/${broken.ID}/Relation`, { RelationComponent: '[]' })).status).toBe(500)
})

test('all users can add permit templates, but nobody can edit or delete them', async () => {
  const patterns = '/api/ReportApprovalVersion'
  const { data } = await site.call<Saved>('POST', patterns, { Name: '余杭区房建' })
  expect(await admin.get(patterns)).toMatchObject([{ Name: '余杭区房建' }])
  for (const method of ['PUT', 'DELETE']) expect((await admin.call(method, `${patterns}/${data.ID}`, { Name: 'x' })).status).toBe(501)
})

test('the date of a document can be entered, and any other edit sets it to the current time', async () => {
  const { ID } = await add('ProjectFiles', { Name: '记录', ProjectFileClass: null })
  const save = async (fields: object) => (await site.call<Saved>('PUT', `${api}/ProjectFiles/${ID}`, fields)).data
  // Here the date is the only change, so it is taken as entered.
  expect(await save({ UpdatedTime: '2026-01-01 08:30' })).toMatchObject({ UpdatedTime: '2026-01-01T08:30:00' })
  // The same date comes along unchanged with a new name, as when a client sends the whole record.
  // It doesn't count as entered, and the current time replaces it.
  expect(await save({ Name: '旁站记录', UpdatedTime: '2026-01-01 08:30' })).not.toMatchObject({ UpdatedTime: '2026-01-01T08:30:00' })
})

// Covers numbers outside their range, amounts that are negative, huge or have more than two
// decimals, dates that the calendar lacks, such as 31 February, and links to a contract that
// doesn't exist, both by ID and as an embedded record.
test.each([
  ['ProjectOther', { Completion: -5 }],
  ['ProjectOther', { Completion: 101 }],
  ['ProjectContractPlan', { TargetCost: '-1' }],
  ['ProjectContract', { ContractSignedMoney: 1e300 }],
  ['ProjectContract', { ContractSignedMoney: 100.005 }],
  ['ProjectContract', { ProjectContractPayRecord: [{ Issue: 1, PlanAmount: -1 }] }],
  ['ProjectContract', { ProjectContractPayRecord: [{ Issue: 1, PlanAmount: 0.001 }] }],
  ['ProjectContract', { SignDate: '2027-02-31' }],
  ['ProjectNotification', { EndTime: '2027-99-99 08:00' }],
  ['ProjectNotification', { ProjectContract_ID: '41111111-2222-4333-8444-555555555555' }],
  ['ProjectNotification', { ProjectContract: { ID: '41111111-2222-4333-8444-555555555555' } }]
])('a %s with the impossible value in %o is rejected', async (entity, wrong) => {
  // Created with valid fields first, so that the 400 can only come from the value under test.
  const { ID } = await add(entity, { Name: '测量放线' })
  expect((await site.call('PUT', `${api}/${entity}/${ID}`, wrong)).status).toBe(400)
})

test('a number is stored as such when it arrives as text', async () => {
  const { ID } = await add('ProjectOther', { Title: '测量放线', Completion: 40 })
  expect(await site.call('PUT', `${api}/ProjectOther/${ID}`, { Completion: '55' })).toMatchObject({ data: { Completion: 55 } })
})

test('the user enters who has reported an opportunity and when; for other records, the server sets both', async () => {
  // Names `admin` as the reporter, while `site` sends the request. CreatedBy still shows the
  // sender, and a later change of the date keeps the reporter.
  const CreatedUserInfo = JSON.stringify({ UserID: admin.UserID, UserName: 'admin' })
  const entered = { CreatedUserInfo, CreatedTime: '2026-03-05' }
  const address = `/api/Orz/${admin.OrzID}/OrzCustomerOpportunities`
  const { data: chance } = await site.call<Saved>('POST', address, { KeyPerson: '方国平', ...entered })
  expect(chance).toMatchObject({ CreatedUserInfo, CreatedTime: '2026-03-05T00:00:00', CreatedBy: site.UserID })
  const { data: changed } = await site.call<Saved>('PUT', `${address}/${chance.ID}`, { CreatedTime: '2026-03-06' })
  expect(changed).toMatchObject({ CreatedUserInfo, CreatedTime: '2026-03-06T00:00:00' })

  // The counterpart: a worker is sent with the same fields, but the entered reporter isn't
  // adopted.
  expect(await add('ProjectWorker', { Name: '余建平', ...entered })).not.toMatchObject({ CreatedUserInfo })
})
