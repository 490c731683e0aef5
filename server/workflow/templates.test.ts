/*
 * Runs whole approvals against a started server, to pin which tasks the steps of a template open,
 * for whom and in which order. One server serves every test: each approval brings its own record
 * and template, but changes to the organisation last until they are undone. The histories show a
 * step's name followed by its task status: 1 is open, 3 passed, 5 rejected or sent back, and 6
 * passed earlier but undone by a return. A decision resolves to the state of the approval, where 2
 * is still running, 3 approved and 4 rejected, or to an error message.
 */
import { beforeAll, describe, expect, test } from 'vitest'
import { inboxTypes, leaderIDs, stepTypes } from '@/entities/workflow'
import type { Caller } from '../testing'
import { createStep, decide, listApprovals, openApproval, readHistory, type Step, setUpApprovals, stateOf } from './testing'

let here: Awaited<ReturnType<typeof setUpApprovals>>
let startApproval: typeof here.startApproval
/**
 * These are undefined until `beforeAll` has run, which the cast hides from the compiler, so use
 * them only inside tests.
 */
let [admin, site, boss] = [] as Caller[] as [Caller, Caller, Caller]
beforeAll(async () => {
  here = await setUpApprovals()
  ;({ admin, site, boss, startApproval } = here)
})

describe('an approval template', () => {
  // The UserID is a placeholder, not a person. It is resolved for each applicant; for `site` it
  // yields `boss`, as set by `setUpApprovals`.
  const leader = { Memberes: [{ UserID: leaderIDs.superior, UserName: '直属领导' }] }

  test("selects steps by the stored record, not by the submitted summary, and finds the applicant's superior", async () => {
    const steps = [
      createStep('经理', [], { ...leader, IsReplaceUser: true }),
      createStep('大额', [admin], { Condition: 'Amount >= 1000000' }),
      createStep('小额', [boss], { Condition: 'Amount < 1000000' })
    ]
    // The submitted summary says 5 while the stored record says 1,200,000. Only the stored amount
    // meets `Amount >= 1000000`, so 大额 applies and 小额 is left out.
    const { path, request } = await startApproval(steps, { JsonData: '{"Amount":5,"合同金额":5}' }, { Amount: 1_200_000 })
    // The preview of the steps finds the record by this ID, and must ignore the false amount in
    // the same way.
    const JsonData = JSON.stringify({ Amount: 5, ID: request.PrimaryKeyValue })
    const address = `/api/SystemWorkFlowTemplate/TemplateStep/${request.WorkFlowTemplate_ID}`
    const { data } = await site.call<Step[]>('POST', address, { JsonData })
    expect(data.map(({ StepID }) => StepID)).toEqual(['经理', '大额'])
    expect(data[0]).toMatchObject({ IsReplaceUser: true, Memberes: [{ UserID: boss.UserID, UserName: 'boss' }] })

    await decide(boss, path, 'Next')
    expect(await readHistory(admin, path)).toEqual(['发起人3', '经理3', '大额1'])
  })

  test('sends copies to a leader, and goes on after a copy step in the middle', async () => {
    const steps = [
      createStep('经理', [admin]),
      createStep('抄送', [], { ...leader, StepType: stepTypes.copy }),
      createStep('总经理', [admin])
    ]
    const { path, InstanceID } = await startApproval(steps)
    // A single decision passes 经理 and also gets beyond the copy step, which waits for nobody, so
    // 总经理 is already open.
    expect(await decide(admin, path, 'Next')).toBe(2)
    expect(await readHistory(admin, path)).toEqual(['发起人3', '经理3', '抄送3', '总经理1'])
    expect(await listApprovals(boss, inboxTypes.copied)).toContain(InstanceID)
  })

  test("doesn't let the head of a department approve their own requests", async () => {
    const { organisationMembers, departs } = here.server.people
    const place = organisationMembers.all(admin.OrzID).find(({ UserID }) => UserID === site.UserID)
    // Every call creates another department under the given head and moves `site` into it. An
    // undefined superior removes the one from the setup, which the first expectation below relies
    // on.
    const ledBy = (head: Caller, DirectSuperior_ID: string | undefined) => {
      const DepartID = here.insert(departs.entity, admin.OrzID, { OrganizationDepartHeads: [{ DepartHeadType: 1, UserID: head.UserID }] })
      organisationMembers.update(place?.ID ?? '', { DepartID, DirectSuperior_ID } as object)
    }
    const approver = async () => {
      const { path } = await startApproval([createStep('主管', [], { Memberes: [{ UserID: leaderIDs.head, UserName: '部门主管' }] })])
      // The first task is the applicant's own start, so the approvers are those of the second.
      const [, { Members }] = JSON.parse((await openApproval(site, path)).WorkFlowInstanceTasks)
      return Members.map(({ UserName }: { UserName: string }) => UserName)
    }
    // As `site` heads the department, someone else must step in: the owner of the organisation if
    // there is no superior, otherwise the superior. A head who isn't the applicant comes before
    // both, as the third case shows.
    ledBy(site, undefined)
    expect(await approver()).toEqual(['admin'])
    ledBy(site, boss.UserID)
    expect(await approver()).toEqual(['boss'])
    ledBy(admin, boss.UserID)
    expect(await approver()).toEqual(['admin'])

    // Whoever leads the applicant in both ways decides once.
    const bothLeaders = [
      createStep('直属领导', [], leader),
      createStep('分管领导', [], { Memberes: [{ UserID: leaderIDs.head, UserName: '分管领导' }] }),
      createStep('总经理', [admin])
    ]
    const decideFirst = async () => {
      const { path } = await startApproval(bothLeaders)
      await decide(boss, path, 'Next')
      return readHistory(admin, path)
    }
    // The department is still led by `admin` here, so the two steps belong to different people and
    // 分管领导 stays open. Once `site` leads it, both steps fall to `boss`, and one decision passes
    // them together.
    expect(await decideFirst()).toEqual(['发起人3', '直属领导3', '分管领导1'])
    ledBy(site, boss.UserID)
    expect(await decideFirst()).toEqual(['发起人3', '直属领导3', '分管领导3', '总经理1'])
    // Puts `site` back directly under `boss` without a department, because later tests share this
    // organisation.
    organisationMembers.update(place?.ID ?? '', { DepartID: undefined, DirectSuperior_ID: boss.UserID } as object)
  })

  test('can have parallel branches, or branches that the approver chooses from, and joins them again', async () => {
    // With a BranchType of 1 the approver picks one of the next steps; with 0 all of them open.
    // Both branches name 总经理 as their `Next`, which joins them.
    const fork = (BranchType: number) => [
      createStep('经理', [boss], { Next: ['造价', '技术'], BranchType }),
      createStep('造价', [admin], { Next: ['总经理'], IsReplaceUser: true }),
      createStep('技术', [boss], { Next: ['总经理'] }),
      createStep('总经理', [admin], { IsReplaceUser: true })
    ]
    const chosen = await startApproval(fork(1))
    expect(await openApproval(boss, chosen.path)).toMatchObject({ BranchType: 1 })
    // Without a NextStep_ID the decision is refused and the task stays open, so the same approver
    // can try again.
    expect(await decide(boss, chosen.path, 'Next')).toBe('请选择下一步')
    // Besides picking the branch, this replaces `admin` by `boss` in 造价, which its IsReplaceUser
    // permits. That is why `boss` can make the next decision too.
    const picked = { NextStep_ID: '造价', Executor: [{ StepID: '造价', Executor: [boss.UserID] }] }
    expect(await decide(boss, chosen.path, 'Next', picked)).toBe(2)
    expect(await decide(boss, chosen.path, 'Next')).toBe(2)
    // 技术 was not picked and has no task, so 总经理 opens without waiting for it.
    expect(await readHistory(admin, chosen.path)).toEqual(['发起人3', '经理3', '造价3', '总经理1'])

    // The approver who was chosen in the first branch decides after the last one.
    const both = await startApproval(fork(0))
    await decide(boss, both.path, 'Next')
    // 总经理 can't open yet, since 技术 is pending. The chosen approver has to be remembered until
    // `boss` finishes that branch.
    await decide(admin, both.path, 'Next', { Executor: [{ StepID: '总经理', Executor: [boss.UserID] }] })
    expect(await readHistory(admin, both.path)).toEqual(['发起人3', '经理3', '造价3', '技术1'])
    await decide(boss, both.path, 'Next')
    // The choice replaces the approver named in the template rather than adding one.
    expect(await openApproval(admin, both.path)).toMatchObject({ CanAudit: false })
    expect(await decide(boss, both.path, 'Next')).toBe(3)

    // A rejection ends the approval for all branches, and a return to the step before them opens both again.
    const rejected = await startApproval(fork(0))
    // The first action passes 经理, and the second rejects 技术, the branch of `boss`. The pending 造价
    // then disappears from the history instead of being marked.
    for (const action of ['Next', 'Reject']) await decide(boss, rejected.path, action)
    expect(await decide(admin, rejected.path, 'Next')).toBe('该审批已结束')
    expect([await stateOf(site, rejected.record), await readHistory(admin, rejected.path)]).toEqual([4, ['发起人3', '经理3', '技术5']])

    const returned = await startApproval(fork(0))
    await decide(boss, returned.path, 'Next')
    const { TaskID } = JSON.parse((await openApproval(admin, returned.path)).CurrentTask ?? '')
    await decide(admin, returned.path, `ReturnBy/${TaskID}`, { ToStepID: '经理' })
    // The pending 技术 is dropped, and 经理 gets a new task beside its undone one. Passing it opens
    // both branches afresh.
    expect(await readHistory(admin, returned.path)).toEqual(['发起人3', '经理6', '造价5', '经理1'])
    await decide(boss, returned.path, 'Next')
    expect(await readHistory(admin, returned.path)).toEqual(['发起人3', '经理6', '造价5', '经理3', '造价1', '技术1'])
  })

  test('opens a step once all branches that lead to it have finished, were skipped or lead elsewhere', async () => {
    const skipped = await startApproval(
      [
        createStep('经理', [boss], { Next: ['造价', '技术'] }),
        createStep('造价', [admin], { Next: ['总经理'], Condition: 'Amount >= 1000000' }),
        createStep('技术', [boss], { Next: ['总经理'] }),
        createStep('总经理', [admin])
      ],
      {},
      { Amount: 5 }
    )
    await decide(boss, skipped.path, 'Next')
    // An amount of 5 fails the condition of 造价, so that branch leads straight on to 总经理. It must
    // still wait for 技术.
    expect(await readHistory(admin, skipped.path)).toEqual(['发起人3', '经理3', '技术1'])
    expect([await decide(boss, skipped.path, 'Next'), await decide(admin, skipped.path, 'Next')]).toEqual([2, 3])

    const chosen = await startApproval([
      createStep('经理', [boss], { Next: ['技术', '造价'] }),
      createStep('技术', [boss], { Next: ['总工'] }),
      createStep('造价', [admin], { Next: ['总工', '财务'], BranchType: 1 }),
      createStep('总工', [boss], { Next: [] }),
      createStep('财务', [admin], { Next: [] })
    ])
    for (const who of [boss, boss]) await decide(who, chosen.path, 'Next')
    // 技术 has passed, but 总工 stays closed as long as 造价 might still choose it.
    expect(await readHistory(admin, chosen.path)).toEqual(['发起人3', '经理3', '技术3', '造价1'])
    // Choosing 财务 settles that 造价 won't lead to 总工, so this one decision opens both last steps.
    // `admin` then finishes 财务, and `boss` ends the approval with 总工.
    await decide(admin, chosen.path, 'Next', { NextStep_ID: '财务' })
    expect([await decide(admin, chosen.path, 'Next'), await decide(boss, chosen.path, 'Next')]).toEqual([2, 3])
  })

  test('keeps the pending tasks of other branches when one branch is returned', async () => {
    const { path } = await startApproval([
      createStep('经理', [boss], { Next: ['造价', '技术'] }),
      createStep('造价', [boss], { Next: ['复核'] }),
      createStep('复核', [admin], { Next: [] }),
      createStep('技术', [site], { Next: [] })
    ])
    for (const who of [boss, boss]) await decide(who, path, 'Next')
    const { TaskID } = JSON.parse((await openApproval(admin, path)).CurrentTask ?? '')
    // Only the way from 造价 to 复核 is repeated. The task of `site` in 技术 must survive, or its
    // decision at the end could not complete the approval.
    expect(await decide(admin, path, `ReturnBy/${TaskID}`, { ToStepID: '造价' })).toBe(2)
    for (const who of [boss, admin]) await decide(who, path, 'Next')
    expect(await decide(site, path, 'Next')).toBe(3)
  })

  test('accepts chosen approvers only for steps that allow a choice', async () => {
    const choose = (Executor: unknown, more = {}) =>
      startApproval([createStep('经理', [boss], more)], { Executor: [{ StepID: '经理', Executor }] })
    // `site` isn't the approver that the step names, and the step lacks IsReplaceUser.
    expect(await choose([site.UserID])).toMatchObject({ status: 400, Message: '“经理”的审批人由流程指定，不能更换' })
    // Naming the approver whom the template names anyway is no replacement, so it passes. The ID
    // is also sent as plain text here instead of a list.
    expect(await choose(boss.UserID)).toMatchObject({ status: 200 })
    // Both values count as no choice, which leaves the step with `boss`.
    for (const nobody of [null, '00000000-0000-0000-0000-000000000000']) {
      const { path } = await choose(nobody, { IsReplaceUser: true })
      expect(await openApproval(boss, path)).toMatchObject({ CanAudit: true })
    }
    // This user is stored without any membership in the organisation, and so can't be chosen even
    // where a choice is allowed.
    const stranger = here.server.people.users.insert('', { ID: here.server.rows.newID(), UserName: '外人' })
    expect(await choose([stranger.ID], { IsReplaceUser: true })).toMatchObject({ status: 400 })
    const { path } = await choose([admin.UserID], { IsReplaceUser: true })
    expect(await openApproval(boss, path)).toMatchObject({ CanAudit: false })
    // Alternatives narrow the choice to themselves and the approver already named: `admin` is now
    // refused, while `boss` is still accepted.
    const Alternativeuser = [{ UserID: site.UserID, UserName: 'site' }]
    expect(await choose([admin.UserID], { IsReplaceUser: true, Alternativeuser })).toMatchObject({ Message: '所选人员不能审批“经理”' })
    expect(await choose([boss.UserID], { IsReplaceUser: true, Alternativeuser })).toMatchObject({ status: 200 })
  })

  test("doesn't let applicants choose themselves as approvers", async () => {
    // Resolves to the refusal if there is one, otherwise to whether the applicant may decide the
    // opened approval.
    const start = async (people: Caller[], chosen: Caller[] = []) => {
      const Executor = [{ StepID: '经理', Executor: chosen.map(({ UserID }) => UserID) }]
      const { Message, path } = await startApproval([createStep('经理', people, { IsReplaceUser: true })], { Executor })
      return Message ?? (await openApproval(site, path)).CanAudit
    }
    const refused = '不能选择申请人审批自己的申请'
    // The applicant is refused alone, together with others, and even when the template names them.
    // Being named by the template without a choice remains possible, as the last case below shows.
    expect([await start([boss], [site]), await start([boss], [boss, site]), await start([boss, site], [site])]).toEqual([
      refused,
      refused,
      refused
    ])
    // A step without named approvers is open to everyone else in the project.
    expect([await start([]), await start([], [site]), await start([boss, site])]).toEqual([false, refused, true])
  })
})
