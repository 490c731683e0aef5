/*
 * Sends staff requests through a test server and checks the durations computed from their times,
 * the remaining leave, and whose name and position a request carries. The tests share one
 * organisation, set up once before them, and rows created by one test stay for the next. The
 * overtime test therefore counts for the boss, who has no requests of his own until then. Tests
 * that depend on the date set the clock and must give it back.
 */
import { beforeAll, expect, test, vi } from 'vitest'
import { workflowTypes } from '@/entities/workflow'
import { type Answer, approvals, createStep, decide, setUpApprovals } from '../../workflow/testing'

let here: Awaited<ReturnType<typeof setUpApprovals>>
let orz: string
beforeAll(async () => {
  here = await setUpApprovals()
  const { admin, insert } = here
  orz = `/api/Orz/${admin.OrzID}`
  // Gives everybody ten days of annual leave, the starting point for the remaining days checked
  // below.
  insert('OrzAttendanceSetting', admin.OrzID, { Key: '年假天数', Value: '10' })
  // Without a year the holiday applies to every year. It is why 04-30 to 05-04 counts as two days:
  // Thursday and Monday remain after the holiday on Friday and the weekend.
  insert('OrzAttendanceSetting', admin.OrzID, { Key: '节假日', Value: '["05-01"]' })
})

// 2026-03-02 is a Monday.
test.each([
  ['03-02 09:00', '03-02 18:00', 1, 7],
  ['03-02 08:30', '03-02 12:30', 0.5, 3],
  ['03-02 13:00', '03-02 18:00', 0.5, 4],
  ['03-02 09:00', '03-02 17:00', 0.8571, 6],
  ['03-02 13:00', '03-02 16:00', 0.2857, 2],
  ['03-02 12:30', '03-02 13:30', 0, 0],
  ['03-02 09:00', '03-02 09:30', 0, 0.5],
  ['03-02 14:00', '03-04 12:00', 2, 14],
  ['03-02 16:00', '03-03 10:00', 0.4286, 3],
  ['03-06 09:00', '03-13 18:00', 6, 42],
  ['03-07 09:00', '03-08 18:00', 0, 0],
  ['04-30 09:00', '05-04 18:00', 2, 14]
])('leave from %s to %s counts as %s days', async (from, to, TotalDays, TotalHours) => {
  // The expected hours fit a working day from 09:00 to 12:00 and from 14:00 to 18:00, seven hours
  // in all. So 09:00 to 17:00 gives 6 hours, or 6/7 = 0.8571 days. A whole morning of 3 hours and
  // a whole afternoon of 4 both count as half a day.
  const period = { BeginTime: `2026-${from}`, EndTime: `2026-${to}` }
  expect(await here.site.get(`${orz}/OrzOAApplyRecord/SummaryApplyDuration`, period)).toEqual({ TotalDays, TotalHours })
})

test('some types of leave include days off, and overtime includes all hours', async () => {
  const ask = (action: string, BeginTime: string, EndTime: string) =>
    here.site.get(`${orz}/OrzOAApplyRecord/${action}`, { BeginTime, EndTime, isIncludeVacation: 'true', overtimeType: '0' })
  // The same period counts as 6 days and 42 hours in the table above. Here the weekend is
  // included: 8 days of 7 hours.
  expect(await ask('SummaryApplyDuration', '2026-03-06 09:00', '2026-03-13 18:00')).toEqual({ TotalDays: 8, TotalHours: 56 })
  // These six hours lie in the evening and run past midnight, where leave would count nothing.
  expect(await ask('SummaryOvertimeDuration', '2026-03-06 18:30', '2026-03-07 00:30')).toMatchObject({ TotalHours: 6 })
})

test('an approved request reduces the remaining leave, and revoking it restores the leave', async () => {
  // The date decides which year's annual leave and which quarter's overtime count, and whether a
  // leave has begun.
  vi.setSystemTime('2026-03-02T01:00:00Z')
  const { site, boss, template } = here
  const left = (type: string) => site.get<number>(`${orz}/OrzUserVacationSituation/GetRemainingDuration`, { type })
  // Takes a request through its whole life: saves it, submits it for approval, has the boss agree,
  // and returns the path of the approval for a later revocation.
  const ask = async (FormUrl: string, duration: string, record: object) => {
    const way = template([createStep('经理', [boss])], { WorkFlowType: workflowTypes.request, FormUrl })
    // The body claims the boss's UserID and made-up durations. beforeSave replaces both, with the
    // sender and with what follows from the times.
    const { data } = await site.call<{ ID: string; UserID: string }>('POST', `${orz}/OrzOAApplyRecord`, {
      ...{ UserID: boss.UserID, TotalDays: 0.5, TotalHours: 100 },
      ...record
    })
    expect(data.UserID).toBe(site.UserID)
    const request = { TableName: 'OrzOAApplyRecords', PrimaryKeyValue: data.ID, WorkFlowTemplate_ID: way, JsonData: '{}' }
    const { data: approval } = await site.call<Answer>('POST', approvals, request)
    expect(JSON.parse(approval.ApplyUserInfo ?? '')).toMatchObject({ 发起人: 'site' })
    // The duration follows from the times, and is the one that counts.
    expect(Object.values(JSON.parse(approval.JsonData))).toContain(duration)
    const path = `${approvals}/${approval.InstanceID}`
    expect(await decide(boss, path, 'Next')).toBe(3)
    return path
  }
  expect(await left('0')).toBe(10)
  const leave = await ask('请假', '1.5', { ApplyType: 0, LeaveType: 2, BeginTime: '2026-03-05T09:00', EndTime: '2026-03-06T15:00' })
  expect(await left('0')).toBe(8.5)
  // The page still showed the leave as pending.
  expect(await decide(site, leave, 'Cancel', { SeenState: true })).toBe('该数据已有变化，请核对后再操作')
  expect(await decide(site, leave, 'Cancel', { SeenState: false })).toBe(5)
  expect(await left('0')).toBe(10)
  // Fourteen hours on a Saturday make two days of compensation at seven hours a day.
  const overtime = await ask('加班', '14', { ApplyType: 3, BeginTime: '2026-02-07T09:00', EndTime: '2026-02-07T23:00' })
  expect(await left('1')).toBe(2)

  // Leave that has begun and overtime that was compensated can't be revoked any more.
  const refused = '该审批已结束，无法撤销'
  // Uses one of the two days. The remaining day is less than the overtime is worth, so the
  // overtime can't be revoked any more.
  const compensation = await ask('请假', '1', { ApplyType: 0, LeaveType: 3, BeginTime: '2026-03-04T09:00', EndTime: '2026-03-04T18:00' })
  expect(await decide(site, overtime, 'Cancel')).toBe(refused)
  // This is 10:00 in UTC+8, an hour after the compensatory leave began.
  vi.setSystemTime('2026-03-04T02:00:00Z')
  expect(await decide(site, compensation, 'Cancel')).toBe(refused)

  // Matches the approved overtime of 7 February only. The filter has to accept both spellings,
  // BeginTime and beginTime.
  const punches = `ApplyType=3 and UserID=Guid("${site.UserID}") and (AuditStatus=2 or AuditStatus=3) and BeginTime.Value.Year=2026 and beginTime.Value.Month=02`
  expect(await site.get(`${orz}/OrzOAApplyRecord/Count`, { where: punches })).toBe(1)
  // The requests that claimed the boss's UserID belong to their sender, so the boss sees none of
  // them.
  expect(await boss.get(`${orz}/OrzOAApplyRecord`)).toEqual([])
  const period = { BeginTime: '2026-03-05T09:00:00', EndTime: '2026-03-06T09:00:00' }
  // Each entry spoils one field of a valid period: a text for a number, no end, and an end before
  // the beginning.
  for (const wrong of [{ TotalDays: '两天' }, { EndTime: '' }, { EndTime: '2026-03-04T09:00:00' }])
    expect((await site.call('POST', `${orz}/OrzOAApplyRecord`, { ApplyType: 0, ...period, ...wrong })).status).toBe(400)
  // A correction by the organisation's owner doesn't make it the owner's leave.
  const { data: pending } = await site.call<{ ID: string }>('POST', `${orz}/OrzOAApplyRecord`, { ApplyType: 0, ...period })
  // beforeSave prefers the UserID of the stored request to that of the sender.
  const corrected = await here.admin.call('PUT', `${orz}/OrzOAApplyRecord/${pending.ID}`, { LeaveType: 2 })
  expect(corrected.data).toMatchObject({ UserID: site.UserID, LeaveType: 2 })
  vi.useRealTimers()
})

test("a request names the applicant's own department and position, whatever the phone sends", async () => {
  const { admin, insert, addMember } = here
  const applicant = await addMember('赵六')
  const claimed = { DepartName: '总经办', RoleName: '总经理' }
  const ask = async () =>
    (await applicant.call('POST', `${orz}/OrzOAApplyRecord`, { ApplyType: 4, BeginTime: '2026-03-05T09:00:00', ...claimed })).data
  // The organisation doesn't know them.
  expect(await ask()).toMatchObject(claimed)
  const [DepartID, RoleID] = [insert('OrzDepart', admin.OrzID, { Name: '工程部' }), insert('OrzRole', admin.OrzID, { Name: '监理员' })]
  const { organisationMembers } = here.server.people
  const member = organisationMembers.all(admin.OrzID).find(({ UserID }) => UserID === applicant.UserID)
  // From now on the membership has a department and a role, so applicantOf overrides the names
  // sent by the phone. Before, it had nothing to put in their place.
  organisationMembers.update(member?.ID ?? '', { DepartID, RoleID })
  expect(await ask()).toMatchObject({ DepartID, DepartName: '工程部', RoleID, RoleName: '监理员' })
})

test('overtime pays for leave until the tenth day of the next quarter, which then begins with its own overtime only', async () => {
  const { admin, boss, insert } = here
  // Inserts rows directly, so that status and totals stay as given here instead of being computed
  // on saving.
  const add = (BeginTime: string, request: object) =>
    insert('OrzOAApplyRecord', admin.OrzID, { UserID: boss.UserID, BeginTime, ...request })
  const work = (BeginTime: string, TotalHours: number) => add(BeginTime, { ApplyType: 3, AuditStatus: 3, TotalHours })
  const rest = (BeginTime: string, TotalDays: number, AuditStatus = 3) =>
    add(BeginTime, { ApplyType: 0, LeaveType: 3, AuditStatus, TotalDays })
  const leftOn = async (date: string) => {
    vi.setSystemTime(`${date}T01:00:00Z`)
    const left = await boss.get<number>(`${orz}/OrzUserVacationSituation/GetRemainingDuration`, { type: '1' })
    vi.useRealTimers()
    return left
  }
  work('2025-11-08T09:00:00', 21)
  rest('2025-12-01T09:00:00', 1)
  work('2026-01-03T09:00:00', 14)
  rest('2026-01-05T09:00:00', 1)
  // Nine days earlier is still in the old quarter, so everything since October counts: 35 hours
  // are 5 days, less 2 days of leave.
  expect(await leftOn('2026-01-09')).toBe(3)
  // Now only the new quarter counts: 2 days of overtime less 1 of leave. That leave fell before
  // the tenth and is covered by the 2 days left from the old quarter, so it is added back.
  expect(await leftOn('2026-01-10')).toBe(2)
  rest('2026-01-07T09:00:00', 1.5)
  // Early leave is now 2.5 days, of which the old quarter can pay only 2: 2 - 2.5 + 2 = 1.5.
  expect(await leftOn('2026-01-10')).toBe(1.5)
  // Pending leave counts, too.
  rest('2026-02-02T09:00:00', 1, 2)
  expect(await leftOn('2026-02-03')).toBe(0.5)
})

test('hidden settings can be left out of the list', async () => {
  const { site, admin, insert } = here
  insert('OrzSetting', admin.OrzID, { Key: 'OrzOutArea', Value: '["市外"]' })
  insert('OrzSetting', admin.OrzID, { Key: '旧区域', Value: '[]', IsHide: true })
  // The first setting has no IsHide at all and must still match the filter.
  const shown = await site.get<object[]>(`/api/Orz/Gobal/${admin.OrzID}/OrzSetting`, { where: 'IsHide=false' })
  expect(shown).toMatchObject([{ Key: 'OrzOutArea' }])
})
