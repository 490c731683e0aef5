/*
 * Drives approvals of custom forms from start to end, with calls by the applicant (`site`), a
 * first approver (`boss`) and a later one (`admin`). The setup stores a main form, a part that
 * belongs to it and a template with three steps, and keeps their IDs in variables that the tests
 * share. `sendForm` stores a row and starts its approval, so a test that calls it has a row of its
 * own, which it moves on with `decide`. The last two tests add a template for leave and a form
 * with restricted roles.
 */
import { beforeAll, expect, test } from 'vitest'
import { workflowTypes } from '@/entities/workflow'
import { type Answer, approvals, createStep, decide, openApproval, readHistory, setUpApprovals } from './testing'

let here: Awaited<ReturnType<typeof setUpApprovals>>
let rows: string
let [main, part, way] = ['', '', '']

interface Row {
  ID: string
  SysCustomTableColumns: object[]
  Revision?: string
  Message?: string
}
/**
 * `ShowValue` is what the conditions of steps read, under the caption in `HeaderName`.
 */
const column = (HeaderName: string, ShowValue: string) => [{ HeaderName, ShowValue, Value: ShowValue }]

beforeAll(async () => {
  here = await setUpApprovals()
  const { admin, boss, insert, template } = here
  rows = `/api/Orz/${admin.OrzID}/OrzCustomizeTableRow`
  // The part comes first, because the main form lists its ID among its children.
  part = insert('OrzCustomizeTable', admin.OrzID, { Name: '到货验收', Children: [], SysCustomizeHeaders: [] })
  main = insert('OrzCustomizeTable', admin.OrzID, { Name: '采购申请', Children: [{ ID: part, Name: '到货验收' }], SysCustomizeHeaders: [] })
  // The amount determines the path. With 900000 the condition of 大宗 fails, so 经理 leads straight to
  // 验收; with 1200000 大宗 opens in between.
  const steps = [
    createStep('经理', [boss]),
    createStep('大宗', [admin], { Condition: '金额 >= 1000000' }),
    createStep('验收', [admin], { SysCustomizeTable_ID: part })
  ]
  // `start` accepts the template for a row only if both name the same form. The form also becomes
  // that of the applicant's step, which matters after a return.
  way = template(steps, {
    WorkFlowType: workflowTypes.form,
    SysCustomizeTable_ID: main
  })
})

/**
 * The row has to be stored first, because the approval refers to it by its ID.
 */
async function sendForm() {
  const { site, admin } = here
  const { data: row } = await site.call<Row>('POST', rows, { SysCustomizeTable_ID: main, SysCustomTableColumns: column('金额', '900000') })
  const request = {
    TableName: 'SysCustomizeTableRows',
    PrimaryKeyValue: row.ID,
    WorkFlowTemplate_ID: way,
    JsonData: '{}',
    Level: 1,
    ProjectType: 30
  }
  const { data } = await site.call<Answer>('POST', approvals, request)
  // The row belongs to the organisation and not to a project, so its scope itself becomes
  // `Organization_ID`.
  expect(data).toMatchObject({ WorkFlowType: 1, Organization_ID: admin.OrzID })
  return { row: row.ID, path: `${approvals}/${data.InstanceID}` }
}

test('users can fill in only their own part of a form, and only while the approval is at their step', async () => {
  const { site, boss, admin } = here
  const { row, path } = await sendForm()
  const fill = async (who: typeof site) =>
    (await who.call<Row>('POST', rows, { SysCustomizeTable_ID: part, Parent_ID: row, SysCustomTableColumns: column('说明', '齐全') }))
      .status
  const change = async (who: typeof site, id: string) =>
    (await who.call<Row>('PUT', `${rows}/${id}`, { SysCustomTableColumns: column('金额', '9') })).status

  // The step 经理 is open, but it names no form to fill in, and 验收 hasn't been reached. The
  // applicant can't change the row either while others decide.
  expect([await change(site, row), await change(boss, row), await fill(admin)]).toEqual([400, 403, 403])
  await decide(boss, path, 'Next')
  // 900000 skips 大宗, so the next task is already the one with the part. Without a current task,
  // `JSON.parse` throws on the empty text and the test fails.
  expect(JSON.parse((await openApproval(admin, path)).CurrentTask ?? '')).toMatchObject({ SysCustomizeTable_ID: part })
  // A second approver of the same step doesn't replace what the first one has filled in.
  expect([await fill(boss), await fill(admin), await fill(admin)]).toEqual([403, 200, 409])
  const where = { where: `Parent_ID=GUID("${row}")`, order: 'CreatedTime desc', take: '30', skip: '0' }
  const [filled] = await site.get<Row[]>(`${rows}/${part}/GetRows`, where)
  expect(filled).toMatchObject({ SysCustomTableColumns: column('说明', '齐全') })
  // Read before the change below, so that this state is outdated when it is sent with the
  // rejection.
  const { SeenState: shown } = await openApproval(admin, path)
  // An approver who agrees signs for the part as they have stored it, and not for what another one has made of it.
  expect(await change(admin, filled?.ID ?? '')).toBe(200)
  const isOutdated = '该数据已有变化，请核对后再操作'
  expect(await decide(admin, path, 'Next', { SeenState: filled?.Revision })).toBe(isOutdated)
  expect(await decide(admin, path, 'Reject', { SeenState: shown })).toBe(isOutdated)
  // Reading the part again gives its present revision, with which the same decision is accepted.
  // 验收 is the last step, so the approval ends with 3.
  const [changed] = await site.get<Row[]>(`${rows}/${part}/GetRows`, where)
  expect(await decide(admin, path, 'Next', { SeenState: changed?.Revision })).toBe(3)
  expect(await change(admin, filled?.ID ?? '')).toBe(403)
})

test('only the applicant and the approvers can read a form', async () => {
  const { site, boss, admin } = here
  const { row } = await sendForm()
  const other = await here.addMember('other')
  // Returns the status of reading the row directly, then whether the general list and the list of
  // the main form contain it.
  const sees = async (who: typeof site) => [
    (await who.call('GET', `${rows}/${row}`)).status,
    ...(await Promise.all(
      [rows, `${rows}/${main}/GetRows`].map(async address => (await who.get<Row[]>(address)).some(({ ID }) => ID === row))
    ))
  ]
  // `admin` can read the row although the approval is still at the step of `boss`.
  for (const who of [site, boss, admin]) expect(await sees(who)).toEqual([200, true, true])
  expect(await sees(other)).toEqual([404, false, false])
})

test('the applicant can edit a returned form, and its new values determine the next steps', async () => {
  const { site, boss } = here
  const { row, path } = await sendForm()
  const { TaskID } = JSON.parse((await openApproval(boss, path)).CurrentTask ?? '')
  // The first step offered is the applicant's, as the form in the task of `site` shows below.
  const [back] = await boss.get<{ StepID: string }[]>(`${path}/ReturnGet/${TaskID}`)
  expect(await decide(boss, path, `ReturnBy/${TaskID}`, { ToStepID: back?.StepID })).toBe(2)

  expect(JSON.parse((await openApproval(site, path)).CurrentTask ?? '')).toMatchObject({ SysCustomizeTable_ID: main })
  // The condition compares numbers, so the text loses its currency signs and commas:
  // '¥1,200,000.00元' becomes 1200000, which is at least 1000000.
  expect((await site.call('PUT', `${rows}/${row}`, { SysCustomTableColumns: column('金额', '¥1,200,000.00元') })).status).toBe(200)
  expect(JSON.parse((await openApproval(boss, path)).JsonData)).toEqual({ 金额: '¥1,200,000.00元' })
  expect(await decide(site, path, 'Next')).toBe(2)
  expect(await decide(boss, path, 'Next')).toBe(2)
  // The first round stays in the history, and the second is added behind it. It ends at 大宗, which
  // the old amount would have skipped.
  expect(await readHistory(site, path)).toEqual(['发起人6', '经理5', '发起人3', '经理3', '大宗1'])
})

test('the applicant can add a file to a returned request for leave, and its approval continues', async () => {
  const { site, boss, admin, template } = here
  // `FormUrl` has to name the type of the request: `ApplyType` 0 below is the first entry of the
  // server's list, 请假.
  const WorkFlowTemplate_ID = template([createStep('经理', [boss])], { WorkFlowType: workflowTypes.request, FormUrl: '请假' })
  const { data } = await site.call<Row>('POST', `/api/Orz/${admin.OrzID}/OrzOAApplyRecord`, {
    ApplyType: 0,
    BeginTime: '2026-03-06 09:00',
    EndTime: '2026-03-06 18:00'
  })
  const request = { TableName: 'OrzOAApplyRecords', PrimaryKeyValue: data.ID, WorkFlowTemplate_ID, JsonData: '{}' }
  const path = `${approvals}/${(await site.call<Answer>('POST', approvals, request)).data.InstanceID}`
  const { TaskID } = JSON.parse((await openApproval(boss, path)).CurrentTask ?? '')
  const [back] = await boss.get<{ StepID: string }[]>(`${path}/ReturnGet/${TaskID}`)
  expect(await decide(boss, path, `ReturnBy/${TaskID}`, { ToStepID: back?.StepID, Opinion: '请附病假条' })).toBe(2)
  // The file travels with the applicant's decision; the stored request isn't edited.
  expect(await decide(site, path, 'Next', { AnnexFile: '[{"FileID":"f1"}]' })).toBe(2)
  expect(await decide(boss, path, 'Next')).toBe(3)
})

test('only users with a permitted role can see and send a form', async () => {
  const { site, admin, insert } = here
  // An empty list of roles permits no role, whereas `main` has no list and is open to `site`.
  const SysCustomizeTable_ID = insert('OrzCustomizeTable', admin.OrzID, { Name: '用印', Children: [], SysCustomizeHeaders: [], Roles: [] })
  const keys = (who: typeof site, navToken: string) => who.get(`/api/Orz/${admin.OrzID}/OrzCustomizeTable/GetRoleModuleKey`, { navToken })
  // `toMatchObject` also compares the lengths of lists, so `[{}]` means exactly one entry,
  // whatever its fields.
  expect([await keys(site, SysCustomizeTable_ID), await keys(site, main), await keys(admin, SysCustomizeTable_ID)]).toMatchObject([
    [],
    [{ NavToken: main }],
    [{}]
  ])
  expect(await site.call('POST', rows, { SysCustomizeTable_ID })).toEqual({ status: 403, data: { Message: '该角色没有发起审批权限' } })
})
