/*
 * Runs approvals from start to end through the API of one test server. Site, as the applicant,
 * starts an approval for a record with a template made of the given steps; boss and admin then
 * decide, and the tests read back the state, history, lists and messages. `decide` yields a number
 * while the request is accepted (2 is running, 3 approved, 4 rejected or returned to the
 * applicant, 5 revoked), and the text of the message if it is refused. The server and its users
 * are set up once and shared, so messages and list entries pile up, and tests pick out their own
 * by ID.
 */
import { beforeAll, describe, expect, test, vi } from 'vitest'
import { inboxTypes, stepTypes, workflowTypes } from '@/entities/workflow'
import { editConflict } from '@/utils/request/error'
import type { Caller } from '../testing'
import {
  type Answer,
  approvals,
  createStep,
  decide,
  listApprovals,
  menu,
  openApproval,
  project,
  readHistory,
  type Step,
  setUpApprovals,
  stateOf,
  stations
} from './testing'

/**
 * Assigned by the hook below, so it can be used inside tests and hooks but not in the tables of
 * `test.each`, which are built before any hook runs.
 */
let here: Awaited<ReturnType<typeof setUpApprovals>>
let startApproval: typeof here.startApproval
/**
 * Destructuring the empty array leaves all three undefined until the hook assigns them; the cast
 * keeps their types free of `undefined`.
 */
let [admin, site, boss] = [] as Caller[] as [Caller, Caller, Caller]
beforeAll(async () => {
  here = await setUpApprovals()
  ;({ admin, site, boss, startApproval } = here)
})

test('what a user has handled is listed by the time of the decision', async () => {
  // The starts are awaited one after the other, so `older` really is the earlier approval.
  const [older, newer] = [await startApproval([createStep('经理', [boss])]), await startApproval([createStep('经理', [boss])])]
  await decide(boss, newer.path, 'Next')
  // The later start is decided first, and the clock moves on by a minute before the other
  // decision. Sorting by start would therefore give the reverse of the expected order.
  vi.setSystemTime(Date.now() + 60_000)
  await decide(boss, older.path, 'Next')
  // Without this, the shifted date would stay in force for the tests that follow.
  vi.useRealTimers()
  expect((await listApprovals(boss, inboxTypes.handled)).slice(0, 2)).toEqual([older.InstanceID, newer.InstanceID])
})

test('an approval goes from step to step, and its record shows its state', async () => {
  const started = await startApproval([
    createStep('经理', [boss]),
    createStep('总经理', [admin]),
    createStep('抄送', [boss], { StepType: stepTypes.copy })
  ])
  const { path, record, InstanceID } = started
  // The applicant can revoke but not decide, so there is no next step to show: `nextStep` is JSON
  // text, hence the string 'null'.
  expect(started).toMatchObject({ InstanceAuditStatus: 2, CanAudit: false, CanCancel: true, nextStep: 'null' })
  expect(started).not.toHaveProperty('CurrentTask')
  expect(await stateOf(site, record)).toBe(2)
  // An approval waits with the approver of its current step; admin, who comes second, doesn't see
  // it in this list yet.
  expect(await listApprovals(boss, inboxTypes.waiting)).toContain(InstanceID)
  expect(await listApprovals(admin, inboxTypes.waiting)).not.toContain(InstanceID)

  const seen = await openApproval(boss, `${approvals}/Instance/${record}`)
  expect(seen).toMatchObject({ InstanceID, CanAudit: true, CanCancel: false, BranchType: 0, TaskForm: null })
  // For an approver, `nextStep` holds the step after the current one, with the people who will
  // decide it.
  expect(JSON.parse(seen.nextStep)).toMatchObject([{ StepID: '总经理', Memberes: [{ UserID: admin.UserID, UserName: 'admin' }] }])

  // `CcPerson` sends a copy to site in addition to the template's own copy step, which goes to
  // boss.
  expect(await decide(boss, path, 'Next', { Opinion: '同意', CcPerson: [site.UserID] })).toBe(2)
  expect(await decide(admin, path, 'Next')).toBe(3)
  expect(await stateOf(site, record)).toBe(3)
  // An entry is the step's name followed by the state of its task. The first 抄送 comes from
  // `CcPerson`, the second from the copy step after the last approval.
  expect(await readHistory(admin, path)).toEqual(['发起人3', '经理3', '抄送3', '总经理3', '抄送3', '结束3'])
  for (const [who, type] of [
    [site, inboxTypes.started],
    [boss, inboxTypes.handled],
    [boss, inboxTypes.copied],
    [site, inboxTypes.copied],
    [admin, inboxTypes.history]
  ] as const)
    expect(await listApprovals(who, type)).toContain(InstanceID)
  // Boss has decided a step of this approval, and still the history list stays empty for him,
  // while admin finds it there.
  expect(await listApprovals(boss, inboxTypes.history)).toEqual([])

  // The newest message comes first, so the first entry is the one about the approval that just
  // ended.
  const notices = await site.get<{ Title: string; MessageType: number; ModuleInfo: string }[]>('/api/SystemNotice/GetListByUserID')
  const [last] = notices
  expect(last).toMatchObject({ Title: '「一号楼旁站」已审批通过', MessageType: 1 })
  // `HideData` is JSON inside JSON: it stays a string after `ModuleInfo` is parsed.
  expect(JSON.parse(last?.ModuleInfo ?? '')).toEqual({ ID: record, InstanceID, HideData: '{"href":"x"}' })
})

describe('messages', () => {
  const name = '「一号楼旁站」'
  const [toDecide, copied] = [`site提交了${name}，请审批`, `boss抄送了${name}`]
  let reader: Caller
  beforeAll(async () => {
    reader = await here.addMember('reader')
    // Each signature's file ID is the ID of its user, so a later test can tell from a task's
    // signature who has signed.
    for (const who of [site, boss, admin]) here.server.people.users.update(who.UserID, { SignPictures: `[{"FileID":"${who.UserID}"}]` })
  })

  /** The unread messages about an approval, by their receivers. */
  async function unread(approval: string): Promise<Record<string, string>> {
    const titles = Object.entries({ site, boss, admin, reader }).map(async ([key, who]) => {
      const notices = await who.get<{ RecordID: string; Title: string }[]>('/api/SystemNotice/GetListByUserID', { isRead: 'false' })
      return notices.filter(({ RecordID }) => RecordID === approval).map(({ Title }) => [key, Title])
    })
    // `flat` joins the pairs of all readers into one list. A reader without unread messages gets
    // no key, so `toEqual` also checks who has none; several titles for one reader shrink to the
    // last.
    return Object.fromEntries((await Promise.all(titles)).flat())
  }

  // The deciders are functions because this table is built before `beforeAll` has assigned the
  // users.
  test.each([
    ['an approval', () => admin, 'Next', {}, { site: `${name}已审批通过` }],
    ['a rejection', () => admin, 'Reject', {}, { site: `admin驳回了${name}` }],
    ['a return to an earlier step', () => admin, 'ReturnBy', { ToStepID: '经理' }, { boss: toDecide }],
    ['a revocation', () => site, 'Cancel', {}, { admin: `site撤销了${name}` }]
  ] as const)('after %s reach those concerned, and others stay unread', async (_, decider, action, body, expected) => {
    // Waits for the same approver throughout the test, to show that a decision touches the
    // messages of its own approval and no others.
    const other = await startApproval([createStep('总经理', [admin])])
    const { path, InstanceID } = await startApproval([createStep('经理', [boss]), createStep('总经理', [admin])])
    expect(await unread(InstanceID)).toEqual({ boss: toDecide })
    // The empty signature sent here must not be stored; the loop at the end expects the one from
    // the user's profile.
    await decide(boss, path, 'Next', { CcPerson: [reader.UserID], SignPictures: '[]' })
    expect(await unread(InstanceID)).toEqual({ admin: toDecide, reader: copied })

    // The applicant has no current task when revoking, hence the default. The ID is read from it
    // just for a return, whose address contains the task.
    const { CurrentTask = '{}' } = await openApproval(decider(), path)
    await decide(decider(), path, action === 'ReturnBy' ? `${action}/${JSON.parse(CurrentTask).TaskID}` : action, body)
    // The copy for `reader` is still unread in all four cases, since it asks for no decision that
    // somebody else could settle.
    expect(await unread(InstanceID)).toEqual({ ...expected, reader: copied })
    expect(await unread(other.InstanceID)).toEqual({ admin: toDecide })
    const tasks: { EndUserID: string; SignPictures: string }[] = JSON.parse((await openApproval(site, path)).WorkFlowInstanceTasks)
    // The first task is the applicant's own and is left out, as are tasks that nobody has ended
    // yet.
    for (const { EndUserID, SignPictures } of tasks.slice(1)) if (EndUserID) expect(SignPictures).toContain(EndUserID)
  })

  test('stay unread while their receiver has to decide another branch', async () => {
    // `Next` lists the steps that follow. 经理 opens both branches at once, and the empty lists let
    // each branch end by itself.
    const branches = ['造价', '技术'].map(step => createStep(step, [admin], { Next: [] }))
    const { path, InstanceID } = await startApproval([createStep('经理', [boss], { Next: ['造价', '技术'] }), ...branches])
    for (const who of [boss, admin]) await decide(who, path, 'Next')
    // Admin has decided one of two branches, so the message must stay; it disappears with the
    // second decision, which also completes the approval.
    expect(await unread(InstanceID)).toEqual({ admin: toDecide })
    await decide(admin, path, 'Next')
    expect(await unread(InstanceID)).toEqual({ site: `${name}已审批通过` })
  })
})

test('only the approvers of a task can decide it, and the first decision counts', async () => {
  const { path, InstanceID } = await startApproval([createStep('会签', [boss, admin]), createStep('总经理', [admin])])
  // Having started the approval gives site no right to decide it.
  expect(await decide(site, path, 'Next')).toBe('当前节点不由您审批')
  expect(await decide(site, path, 'Reject')).toBe('当前节点不由您审批')

  // Both approvers open the same undecided task first, so neither request can be refused for not
  // having seen the current state.
  await Promise.all([openApproval(boss, path), openApproval(admin, path)])
  // Both requests are under way at once. The one from boss is sent first and counts; admin's
  // rejection gets an error that names who was faster.
  const answers = await Promise.all([boss.call<Answer>('POST', `${path}/Next`, {}), admin.call<Answer>('POST', `${path}/Reject`, {})])
  expect(answers).toMatchObject([
    { status: 200, data: { InstanceAuditStatus: 2 } },
    { status: 400, data: { Message: '该节点已由boss处理' } }
  ])
  // One approval is enough for a step with two approvers: 会签 is done, and 总经理 is waiting.
  expect(await readHistory(admin, path)).toEqual(['发起人3', '会签3', '总经理1'])

  // There are no messages about tasks that are already decided.
  const unread = async (who: Caller) =>
    (await who.get<{ RecordID: string }[]>('/api/SystemNotice/GetListByUserID', { isRead: 'false' })).filter(
      ({ RecordID }) => RecordID === InstanceID
    ).length
  // Admin's single message is about 总经理. The one about 会签 went away when boss decided, although
  // admin hadn't answered it.
  expect([await unread(boss), await unread(admin)]).toEqual([0, 1])
})

test('a start that is repeated for another approver replaces the first one, unless its approver has seen it', async () => {
  // Both starts carry the same `ClientKey` and differ in the chosen approver. The step allows that
  // choice through `IsReplaceUser`.
  const choose = (who: Caller) => ({ ClientKey: 'start', Executor: [{ StepID: '经理', Executor: [who.UserID] }] })
  const { request, record } = await startApproval([createStep('经理', [boss], { IsReplaceUser: true })], choose(boss))
  // `choose` is spread last, so its `Executor` overrides the one in the first request.
  const repeat = (who: Caller) => site.call<Answer>('POST', approvals, { ...request, ...choose(who) })
  const { data } = await repeat(admin)
  const waiting = async (who: Caller) => (await listApprovals(who, inboxTypes.waiting)).includes(data.InstanceID)
  expect([await waiting(boss), await waiting(admin), await stateOf(site, record)]).toEqual([false, true, 2])
  // Opening counts as having seen the approval. From here on it can't be replaced, and the same
  // repeat that worked before gets a conflict.
  await openApproval(admin, `${approvals}/${data.InstanceID}`)
  expect((await repeat(boss)).status).toBe(409)
})

test('an approval is only started and decided for what the user has seen', async () => {
  const { data: minutes } = await site.call<{ ID: string; Revision: string }>('POST', `/api/Pro/${project}/ProjectMeetingSummary`, {
    Title: '监理例会'
  })
  const path = `/api/Pro/${project}/ProjectMeetingSummary/${minutes.ID}`
  const WorkFlowTemplate_ID = here.template([createStep('经理', [boss])], { TableNames: ['ProjectMeetingSummaries'] })
  // The two calls differ in `BaseRevision` alone, so the revision decides between conflict and
  // success.
  const start = (BaseRevision: string) =>
    site.call<Answer>('POST', approvals, {
      ...{ TableName: 'ProjectMeetingSummaries', PrimaryKeyValue: minutes.ID, WorkFlowTemplate_ID, JsonData: '{"会议名称":"监理例会"}' },
      BaseRevision
    })
  // An edit by somebody else gives the minutes a new revision, which makes the one that site holds
  // outdated.
  const { data: edited } = await admin.call<typeof minutes>('PUT', path, { Title: '安全例会' })
  expect(await start(minutes.Revision)).toEqual({ status: 409, data: { Message: editConflict } })
  // Reading the minutes doesn't change them.
  await boss.call('POST', `${path}/Readed`)
  const { status, data } = await start(edited.Revision)
  expect(status).toBe(200)
  // The same rule holds for a decision: `SeenState` must match what the approver would be shown
  // now, and a fresh one from `openApproval` is accepted.
  expect(await decide(boss, `${approvals}/${data.InstanceID}`, 'Next', { SeenState: 'older' })).toBe('该数据已有变化，请核对后再操作')
  const { SeenState } = await openApproval(boss, `${approvals}/${data.InstanceID}`)
  expect(await decide(boss, `${approvals}/${data.InstanceID}`, 'Next', { SeenState })).toBe(3)
})

// A row gives the entity, its table, the stored fields and the summary expected from them. Amounts
// get separators and two decimals (900000 becomes 900,000.00), people shrink to their names, and
// codes become labels. HTML becomes plain text with one line for each paragraph, its entities
// decoded once: `A&amp;lt;` ends as `A&lt;`, not as `A<`.
test.each([
  ['ProjectContract', 'ProjectContracts', { Name: '幕墙', ContractSignedMoney: 900_000 }, { 合同名称: '幕墙', 合同金额: '900,000.00' }],
  ['ProjectBidStart', 'ProjectBidStarts', { TenderAmount: 900_000 }, { 招标金额: '900,000.00' }],
  ['CostEditingProjectReceivablePlan', 'CostEditingProjectReceivablePlans', { EstimatedAmount: 9 }, { 预计应收金额: '9.00' }],
  ['CostEditingProjectBilling', 'CostEditingProjectBillings', { InvoiceAmount: 9 }, { 发票金额: '9.00' }],
  [
    'OrzBusinessContract',
    'OrzBusinessContracts',
    { ContractAmount: 9, ContractCategory: '[1]' },
    { 合同金额: '9.00', 项目类型: '造价咨询' }
  ],
  ['ProjectSideStation', 'ProjectSideStations', { Supervisor: '[{"UserID":"1","UserName":"王建国"}]' }, { 监理人员: '王建国' }],
  ['ProjectNews', 'ProjectNews', { Content: '<p>坡度&lt;5%</p><p>A&amp;lt;</p>' }, { 内容: '坡度<5%\nA&lt;' }]
])('the approvers of a %s read what is stored, whatever its applicant has sent', async (entity, table, stored, summary) => {
  // Entities that start with `Orz` belong to the organisation, the others to the project, so the
  // owner's ID differs.
  const PrimaryKeyValue = here.insert(entity, entity.startsWith('Orz') ? admin.OrzID : project, { ...stored, AuditStatus: 0 })
  const WorkFlowTemplate_ID = here.template([createStep('经理', [boss])], { TableNames: [table] })
  // Claims '100' for every label in the summary and adds a label that the record doesn't have. The
  // first must be overwritten with stored values, the second dropped.
  const sent = { ...Object.fromEntries(Object.keys(summary).map(label => [label, '100'])), 说明: '已口头同意' }
  const request = { TableName: table, PrimaryKeyValue, WorkFlowTemplate_ID, JsonData: JSON.stringify(sent) }
  const { data } = await site.call<Answer>('POST', approvals, request)
  expect(JSON.parse(data.JsonData)).toMatchObject({ ...summary, ID: PrimaryKeyValue })
  expect(data.JsonData).not.toContain('说明')
})

test("a template that is changed doesn't change the approvals that have started", async () => {
  const { path, request } = await startApproval([createStep('经理', [boss]), createStep('总经理', [admin])])
  // Replaces both steps by one for site while the approval is running. Boss and admin can still
  // finish it, as it keeps the steps it started with.
  here.server.rows.table('SystemWorkFlowTemplate').update(request.WorkFlowTemplate_ID, { Steps: [createStep('财务', [site])] })
  expect([await decide(boss, path, 'Next'), await decide(admin, path, 'Next')]).toEqual([2, 3])
})

test("a repeated request doesn't decide the next step, even if both steps have the same approver", async () => {
  const { path, record, request } = await startApproval([createStep('一审', [boss]), createStep('二审', [boss])])
  // A record with a running approval can't get a second one.
  expect((await site.call<Answer>('POST', approvals, request)).data.Message).toBe('该数据已发起审批！')

  // Posts without a `TaskID` and without opening the approval again, like a second click on the
  // same page.
  const repeat = async (who: Caller, action: string) => {
    const { data } = await who.call<Answer>('POST', `${path}/${action}`, {})
    return data.Message ?? data.InstanceAuditStatus
  }
  // The second request gets the same answer as the first but decides nothing: the history below
  // still has 二审 waiting.
  expect([await repeat(boss, 'Next'), await repeat(boss, 'Next')]).toEqual([2, 2])
  expect(await readHistory(admin, path)).toEqual(['发起人3', '一审3', '二审1'])
  // Repeating the same decision is harmless, but a different one from the outdated page is
  // refused, since it would hit 二审.
  expect(await repeat(boss, 'Reject')).toBe('该审批已有变化，请核对后再操作')

  // A request with an outdated `TaskID` is rejected even if the page was loaded again.
  const [, { TaskID }] = JSON.parse((await openApproval(boss, path)).WorkFlowInstanceTasks)
  // The ID is that of 一审, the second task after the applicant's. It is already approved, so the
  // answer is the present state, and 二审 stays open.
  expect(await decide(boss, path, 'Next', { TaskID })).toBe(2)
  expect(await readHistory(admin, path)).toEqual(['发起人3', '一审3', '二审1'])
  expect(await decide(boss, path, 'Reject')).toBe(4)
  // A repeated rejection is answered with the final state, too, instead of an error.
  expect(await repeat(boss, 'Reject')).toBe(4)
  expect(await stateOf(site, record)).toBe(4)
})

describe('an approval', () => {
  test('can be returned to an earlier step, which then decides again', async () => {
    const { path } = await startApproval([createStep('经理', [boss]), createStep('总工', [admin]), createStep('总经理', [admin])])
    await decide(boss, path, 'Next', { CcPerson: [site.UserID] })
    await decide(admin, path, 'Next')
    const { TaskID } = JSON.parse((await openApproval(admin, path)).CurrentTask ?? '')
    const steps = await admin.get<Step[]>(`${path}/ReturnGet/${TaskID}`)
    // The applicant and the finished steps are offered, but not the copy that boss has sent to
    // site.
    expect(steps.map(({ StepName }) => StepName)).toEqual(['发起人', '经理', '总工'])
    expect(await decide(site, path, `ReturnBy/${TaskID}`, { ToStepID: '经理' })).toBe('当前节点不由您审批')
    expect(await decide(admin, path, `ReturnBy/${TaskID}`, { ToStepID: '别处' })).toBe('请选择退回节点')
    expect(await decide(admin, path, `ReturnBy/${TaskID}`, { ToStepID: '经理', Opinion: '补充资料' })).toBe(2)
    // The task was already returned by the line before; the repeat succeeds without adding another
    // 经理 task to the history.
    expect(await decide(admin, path, `ReturnBy/${TaskID}`, { ToStepID: '经理' })).toBe(2)
    // The returned task ends with 5 and the earlier 经理 task changes to 6, while a new 经理 task
    // waits at the end. Old entries are kept.
    expect(await readHistory(admin, path)).toEqual(['发起人3', '经理6', '抄送3', '总工3', '总经理5', '经理1'])
    // After the return, 总工 has to decide again although it had approved before, so three more
    // decisions are needed.
    for (const who of [boss, admin, admin]) await decide(who, path, 'Next')
    expect((await openApproval(site, path)).InstanceAuditStatus).toBe(3)
  })

  test('can be returned to the applicant, who then starts a new one for the record', async () => {
    const first = await startApproval([createStep('经理', [boss])])
    const { TaskID } = JSON.parse((await openApproval(boss, first.path)).CurrentTask ?? '')
    // The first step offered is the applicant. Returning to it ends the approval with 4, as a
    // rejection does.
    const [back] = await boss.get<Step[]>(`${first.path}/ReturnGet/${TaskID}`)
    expect(await decide(boss, first.path, `ReturnBy/${TaskID}`, { ToStepID: back?.StepID })).toBe(4)
    expect(await stateOf(site, first.record)).toBe(4)
    const [notice] = await site.get<{ Title: string }[]>('/api/SystemNotice/GetListByUserID')
    expect(notice?.Title).toBe('boss退回了「一号楼旁站」，请修改后重新提交')
    // The request that is refused during a running approval is accepted after a return, and starts
    // a separate approval.
    const { data: again } = await site.call<Answer>('POST', approvals, first.request)
    expect(again.InstanceID).not.toBe(first.InstanceID)
    // Looked up by its record, the newer approval is found instead of the returned one.
    expect((await openApproval(site, `${approvals}/Instance/${first.record}`)).InstanceID).toBe(again.InstanceID)
    expect(await stateOf(site, first.record)).toBe(2)
  })

  test('can be revoked by its applicant, or by the administrator with a reason', async () => {
    const { path, record } = await startApproval([createStep('经理', [boss])])
    expect(await decide(boss, path, 'Cancel')).toBe('只有发起人可以撤销该审批')
    expect(await decide(admin, path, 'Cancel')).toBe('未填写撤回原因，无法撤销该审批！')
    expect(await decide(site, path, 'Cancel')).toBe(5)
    // Revoking twice gives the same answer, so a repeated click shows no error.
    expect(await decide(site, path, 'Cancel')).toBe(5)
    expect(await stateOf(site, record)).toBe(5)
    expect(await decide(boss, path, 'Next')).toBe('该审批已结束')
    // The waiting 经理 task leaves no entry; the end of the approval carries the 7.
    expect(await readHistory(admin, path)).toEqual(['发起人3', '结束7'])
    expect(await listApprovals(boss, inboxTypes.waiting)).not.toContain(path.split('/').at(-1))

    const done = await startApproval([createStep('经理', [boss])])
    await decide(boss, done.path, 'Next')
    expect(await decide(site, done.path, 'Cancel')).toBe('该审批已结束，无法撤销')
  })
})

test("users who have left can't read or decide approvals any more, and the organisation's owner takes over their steps", async () => {
  const { organisationMembers, projectMembers } = here.server.people
  // One approval still waits for boss; the other is decided and copied to him, so all three of his
  // lists would have entries.
  const [before, old] = [await startApproval([createStep('经理', [boss])]), await startApproval([createStep('经理', [boss])])]
  await decide(boss, old.path, 'Next', { CcPerson: [boss.UserID] })
  const places = (
    [
      [organisationMembers, admin.OrzID],
      [projectMembers, project]
    ] as const
  ).map(([members, scope]) => {
    // Takes boss out of the organisation and the project, and keeps each membership in a function
    // that puts the same row back.
    const place = members.all(scope).find(({ UserID }) => UserID === boss.UserID)
    if (place) members.remove(place.ID)
    return () => place && members.insert(scope, place)
  })
  for (const type of [inboxTypes.waiting, inboxTypes.handled, inboxTypes.copied]) expect(await listApprovals(boss, type)).toEqual([])
  // The answer is the same as for an approval that doesn't exist, even for one that boss has
  // decided himself.
  expect([await decide(boss, before.path, 'Next'), await decide(boss, old.path, 'Next')]).toEqual(['该审批不存在', '该审批不存在'])
  expect([await openApproval(admin, before.path), await openApproval(site, before.path)]).toMatchObject([
    { CanAudit: true },
    { CanAudit: false }
  ])

  // Started while boss is gone: the owner takes the step that has no approver left, whereas 总工
  // simply goes on with site.
  const after = await startApproval([createStep('经理', [boss]), createStep('总工', [boss, site])])
  expect(await openApproval(admin, after.path)).toMatchObject({ CanAudit: true })
  expect(JSON.parse((await openApproval(admin, after.path)).nextStep)).toMatchObject([{ Memberes: [{ UserID: site.UserID }] }])
  // Later tests need boss as a member again. His open step comes back to him as well.
  for (const restore of places) restore()
  expect(await decide(boss, before.path, 'Next')).toBe(3)
})

test('a step that needs a stamp can only be approved with a stamp of the approver, and the log contains its use', async () => {
  const stamp = (Name: string, Members: string[]) =>
    here.insert('ProjectStampManage', project, { Name, Members, AnnexFile: `[{"FileID":"${Name}"}]` })
  const [own, other] = [stamp('监理章', [boss.UserID]), stamp('造价章', [site.UserID])]
  // Asks for the stamps of site, but the answer has those of boss: the list follows the caller,
  // not `userID`.
  const query = { departID: '', userID: site.UserID }
  expect(await boss.get(`/api/Pro/Gobal/${project}/GetDepartStamp`, query)).toMatchObject([{ ID: own, Name: '监理章' }])

  const { path } = await startApproval([createStep('经理', [boss], { IsWhetherToStamp: true })])
  expect(await decide(boss, path, 'Next')).toBe('当前节点为用章节点，请选择使用的章!')
  expect(await decide(boss, path, 'Next', { UseStampID: other })).toBe('您不能使用该印章')
  expect(await decide(boss, path, 'Next', { UseStampID: own })).toBe(3)
  // Index 0 is the applicant's task, so index 1 is 经理. It stores the stamp's file, not its ID.
  expect(JSON.parse((await openApproval(site, path)).WorkFlowInstanceTasks)[1]).toMatchObject({ UseStamp: '[{"FileID":"监理章"}]' })
  const where = `ProjectInfo_ID=GUID("${project}") and LogType=5 and TableName="ProjectStampManages"`
  // The log entry points to the stamp through `PrimaryKeyValue`, and its text names the record
  // that was stamped.
  expect(await site.get('/api/System/ActionLog/', { where })).toMatchObject([{ PrimaryKeyValue: own, Text: '一号楼旁站' }])

  // The office has no stamps.
  const PrimaryKeyValue = here.insert('OrzBusinessContract', admin.OrzID, { Name: '框架协议', AuditStatus: 0 })
  // The step asks for a stamp just as above, yet it can be approved without one, because the
  // record belongs to the organisation and not to a project.
  const office = here.template([createStep('经理', [boss], { IsWhetherToStamp: true })], { TableNames: ['OrzBusinessContracts'] })
  const request = { TableName: 'OrzBusinessContracts', PrimaryKeyValue, WorkFlowTemplate_ID: office }
  const { data } = await site.call<Answer>('POST', approvals, request)
  expect(await decide(boss, `${approvals}/${data.InstanceID}`, 'Next')).toBe(3)
})

test("each menu entry has its own templates, and disabled ones aren't listed", async () => {
  const names = async (address: string, query: object) =>
    (await site.get<{ TemplateName: string }[]>(`/api/SystemWorkFlowTemplate/${address}`, { ...query })).map(
      ({ TemplateName }) => TemplateName
    )
  // A new ID as the menu entry keeps templates of other tests out of the lists.
  const [NavToken, orzID] = [here.server.rows.newID(), admin.OrzID]
  here.template([], { TemplateName: '新', Sort: 2, NavToken })
  here.template([], { TemplateName: '旧', Sort: 1, NavToken })
  here.template([], { TemplateName: '停用', NavToken, Enabled: false })
  here.template([], { TemplateName: '请假', WorkFlowType: workflowTypes.request })
  // The template with `Sort` 2 comes before the one with 1. Asking by project or by organisation
  // gives the same list.
  expect(await names(`${NavToken}/Get`, { ProjectID: project, where: 'Enabled=true' })).toEqual(['新', '旧'])
  expect(await names(`${NavToken}/Get`, { orzID, where: 'Enabled=true' })).toEqual(['新', '旧'])
  expect(await names('NotNavToken', { orzID })).not.toContain('请假')
  expect(await names('', { where: `WorkFlowType=2 And Organization_ID=GUID("${orzID}")` })).toEqual(['请假'])
  // A user can't list templates under an ID that isn't their organisation's.
  expect((await site.call('GET', `/api/SystemWorkFlowTemplate/${NavToken}/Get?orzID=${menu}`)).status).toBe(403)
})

describe("an approval can't be started", () => {
  // These IDs are fixed because the table below needs them before the hook has inserted the rows.
  const foreign = '21111111-2222-4333-8444-555555555555'
  const leave = '31111111-2222-4333-8444-666666666666'
  beforeAll(() => {
    const { projects } = here.server.people
    const { newID, table } = here.server.rows
    // The project belongs to the same organisation, so the refusal shows that access is checked
    // for the project itself.
    const other = { ID: newID(), Name: '档案馆新馆', ProjectType: 0, CreatedBy: admin.UserID, CreatedTime: '' }
    table('ProjectSideStation').insert(projects.insert(admin.OrzID, other).ID, { ID: foreign })
    // Created by boss, while the requests below come from site.
    table('OrzOAApplyRecord').insert(admin.OrzID, { ID: leave, ApplyType: 0, CreatedBy: boss.UserID })
  })

  test.each([
    ["for a record of the organisation's other projects", { PrimaryKeyValue: foreign }, 403],
    ["for somebody else's leave", { TableName: 'OrzOAApplyRecords', PrimaryKeyValue: leave, FormUrl: '请假' }, 403],
    ['for a missing record', { PrimaryKeyValue: menu }, 404],
    ['for a table without approvals', { TableName: 'Account', PrimaryKeyValue: 'boss' }, 404],
    ['with a disabled template', { Enabled: false }, 400],
    ['with a template for other record types', { TableNames: ['ProjectNews'] }, 400]
  ])('%s', async (_, { Enabled = true, TableNames = ['ProjectSideStations'], FormUrl, ...more }: { [field: string]: unknown }, status) => {
    // The defaults make a valid template and request; a row overrides just what should make the
    // start fail.
    const WorkFlowTemplate_ID = here.template([createStep('经理', [boss])], { Enabled, TableNames, FormUrl })
    const { data: record } = await site.call<{ ID: string }>('POST', stations, { Name: '一号楼' })
    // `more` comes last, so a row can replace the table or the key of the valid record created
    // above.
    const request = { TableName: 'ProjectSideStations', PrimaryKeyValue: record.ID, WorkFlowTemplate_ID, JsonData: '{}', ...more }
    expect((await site.call('POST', approvals, request)).status).toBe(status)
  })
})
