/*
 * Checks the cost project list, the registration of a project and stage reminders by sending
 * requests to a started server. One setup fills it with three projects that the tests share: a
 * helper asks for the list as boss and joins the names found, so one short string shows both the
 * filtering and the order. The registration test edits 丙, which the filter test expects to be
 * unchanged, so their order matters.
 */
import { beforeAll, expect, test } from 'vitest'
import { type Caller, startServer } from '../../testing'

interface Listed {
  data: { Name: string }[]
  count: number
}

let boss: Caller
let site: Caller
let names: (query: Record<string, string>) => Promise<string>
const stage = 'aaaaaaaa-2222-4333-8444-555555555555'
let project = ''

beforeAll(async () => {
  const { logIn, people, rows } = await startServer()
  boss = await logIn('boss')
  site = await logIn('site')
  const add = (Name: string, fields: object) => {
    const ID = rows.newID()
    // The blank CreatedTime leaves the projects tied in the default newest-first order, so they
    // are listed as inserted: 甲乙丙.
    people.projects.insert(boss.OrzID, { ID, Name, ProjectType: 1, CreatedBy: '', CreatedTime: '', ...fields })
    for (const { UserID } of [boss, site]) people.projectMembers.insert(ID, { ID: rows.newID(), UserID })
    return ID
  }
  add('甲', { ProjectCode: 'ZJ-2', ConsultationType: '预算编制', CostStatus: 0, WorkNav: '收件' })
  add('乙', { ProjectCode: 'ZJ-1', ConsultationType: '结算审核', CostStatus: 1, WorkNav: '归档', DelegateTime: '2026-03-01' })
  project = add('丙', { ConsultationType: '咨询', CostStatus: 3, DelegateTime: '2026-05-01' })
  const entry = {
    ID: stage,
    Nave_ID: stage,
    Name: '收件',
    Url: '',
    Token: 'T',
    AuditStatus: 1,
    UserID: site.UserID,
    PlanCompleteDate: '2026-06-01'
  }
  rows.table('ProjectMenu').insert(project, entry)

  names = async query => {
    // The stored ProjectType is 1, yet ProjectType=0 matches, because the list reports 0 for cost
    // projects.
    const asked = { projectType: '1', where: '1=1 and ProjectType=0', ...query }
    const { data } = await boss.get<Listed>(`/api/Orz/${boss.OrzID}/ProjectInfo/ProjectList`, asked)
    return data.map(({ Name }) => Name).join('')
  }
})

test('cost projects can be filtered and sorted by the options of the filter page', async () => {
  expect(await names({})).toBe('甲乙丙')
  // 甲 contains 编制. 丙 (咨询) contains neither 编制 nor 审核, so it counts as 其它, while 乙 (结算审核) drops
  // out.
  expect(await names({ consulType: '编制,其它' })).toBe('甲丙')
  expect(await names({ WorkNav: '收件', where: '(CostStatus!=1 and CostStatus!=3) and ProjectType=0' })).toBe('甲')
  expect(await names({ Delay: 'true' })).toBe('丙甲乙')
  // HasDelegateTime is 0 for projects with a date, so they come first: 丙 (May), 乙 (March), then 甲
  // without one.
  expect(await names({ order: 'HasDelegateTime asc,DelegateTime desc' })).toBe('丙乙甲')
  expect(await names({ order: 'HasNumberSequence desc,HasProjectCode desc,NumberSequence asc,FlowID asc,ProjectCode asc' })).toBe('乙甲丙')
  expect(await names({ projectType: '2', where: 'ProjectInfo.Name.Contains("甲")' })).toBe('')
})

test("the registration of a project doesn't change its state", async () => {
  await site.call('PUT', `/api/CostPro/${project}/CostProjectInfo`, { CostStatus: 0, ConsultationType: '审核' })
  // The CostStatus of 0 that was sent is ignored and 3 stays, but the new ConsultationType is
  // stored.
  expect(await names({ where: 'CostStatus=3 and ConsultationType="审核"' })).toBe('丙')
})

test('a reminder of a stage is sent once, to the user who is responsible for it', async () => {
  const urge = async (person: string) =>
    (await boss.call('POST', `/api/CostPro/${project}/CostProjectWorkNav/${stage}/Reminders?SeenState=${person}`)).status
  // The array's calls run one after another: boss isn't responsible for the stage, site is, and
  // the repeated reminder is refused.
  expect([await urge(boss.UserID), await urge(site.UserID), await urge(site.UserID)]).toEqual([409, 200, 400])
  const [message] = await site.get<{ Title: string; Module: string }[]>('/api/SystemNotice/GetListByUserID', { isRead: 'false' })
  expect(message?.Title).toBe('boss催办：丙「收件」')
  expect(JSON.parse(message?.Module ?? '')).toMatchObject({ ID: stage })
})
