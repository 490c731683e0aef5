/*
 * Checks plan items, the tasks tied to them and the project's chart through calls made by three
 * users of one project. The server, the users and a plan class are set up once, and rows pile up
 * from test to test. The first test expects the plan to contain just its own item, so it has to
 * run first, while later ones pick out their rows by name, NavToken or ID. Most calls go through
 * two helpers, one for the data of an answer and one for the message of a refusal.
 */
import { beforeAll, expect, test } from 'vitest'
import { type Caller, startServer } from '../../testing'

const project = '22111111-2222-4333-8444-555555555555'
const api = `/api/Pro/${project}`
interface Work {
  ID: string
  Title: string
  /**
   * Becomes 1 when the task is published and 2 when it is completed.
   */
  BasicTaskStatus: number
}
interface Plan {
  ID: string
  Name: string
  /**
   * Counts both the first and the last day: 1 to 10 March gives 10.
   */
  PlanDays: number
  ProjectOthers: Work[]
}
interface Task extends Work {
  IsSynchronous: boolean
  /**
   * Depends on who asks. After the boss has forwarded a task to admin, it is true for the boss and
   * false for admin.
   */
  IsTurnDo: boolean
  IsTurnRead: boolean
  /**
   * Type is the number from the TransferTask call: 2 for those the task was published to, 1 for
   * those it was forwarded to.
   */
  ProjectOtherExecutors: { Type: number; ToUserID: string }[]
  AnnexFile: string
}

let admin: Caller
let site: Caller
let boss: Caller
beforeAll(async () => {
  const { addProject, logIn, rows } = await startServer()
  admin = await logIn('admin')
  site = await logIn('site')
  boss = await logIn('boss')
  addProject(project, site, boss)
  const classes = rows.table<{ ID: string; Name: string }>('ProjectNewPlanClass')
  classes.insert(project, { ID: rows.newID(), Name: '总控计划' })
})

/**
 * Doesn't check the status. A refusal comes back as an object with a Message and shows up in the
 * comparison that follows.
 */
const saved = async <T>(method: string, path: string, body?: object, who = site) => (await who.call<T>(method, `${api}/${path}`, body)).data
/**
 * Gives undefined when the call is accepted, so a missing refusal fails the test.
 */
const refused = async (method: string, path: string, body?: object, who = site) =>
  (await who.call<{ Message: string }>(method, `${api}/${path}`, body)).data.Message

test('a work item keeps its ID and its state when its plan item is edited, and is deleted with it', async () => {
  const dates = { PlanBeginDate: '2026-03-01', PlanEndDate: '2026-03-10' }
  const works = [{ ID: '00000000-0000-0000-0000-000000000000', Title: '放线', SysUser_ID: site.UserID }, { Title: '复核' }]
  const made = await saved<Plan>('POST', 'ProjectPlan/New', { Name: '基坑开挖', ...dates, ProjectOthers: works })
  expect(made).toMatchObject({ PlanDays: 10, ProjectOthers: [{ Title: '放线' }, { Title: '复核' }] })
  const [first, second] = made.ProjectOthers as [Work, Work]
  // Publishing sets the state to 1, while `first` and `made` still contain the state from before.
  await saved('POST', `ProjectOther/${first.ID}/TransferTask/2`, { TransferUserInfo: [{ TransID: boss.UserID }] })

  // The form sends the old state, because another user has changed it since.
  const again = await saved<Plan>('PUT', `ProjectPlan/New/${made.ID}`, { ...made, ProjectOthers: [{ ...first, Title: '重新放线' }] })
  expect(again.ProjectOthers).toMatchObject([{ ID: first.ID, Title: '重新放线', BasicTaskStatus: 1 }])
  // The second work item was missing from the list that was sent, which deletes it.
  expect(await refused('GET', `ProjectOther/${second.ID}`)).toContain('不存在')

  // Without a list of work items the existing ones stay, and so does the name. Only a list that is
  // sent replaces them.
  expect(await saved<Plan>('PUT', `ProjectPlan/New/${made.ID}`, { id: made.ID, IsMilestone: true })).toMatchObject({
    Name: '基坑开挖',
    ProjectOthers: [{ ID: first.ID }]
  })
  // Only the start is sent, so it has to be compared with the stored end, 10 March.
  expect(await refused('PUT', `ProjectPlan/New/${made.ID}`, { PlanBeginDate: '2026-03-11' })).toBe('计划起始时间大于计划结束时间')
  // Neither value is a date. The plan must still load afterwards.
  await saved('PUT', `ProjectPlan/${made.ID}/Other/${first.ID}`, { StartDateTime: 5, EndDateTime: {} })
  expect(await saved<Plan[]>('GET', 'ProjectPlan')).toMatchObject([{ ID: made.ID }])

  const child = await saved<Plan>('POST', 'ProjectPlan/New', { Name: '一层', Parent: { ID: made.ID } })
  // Calling startServer again has to reach the same tables, since the update below changes a row
  // of the running test.
  const states = (await startServer()).rows.table<{ ID: string; AuditStatus: number }>('ProjectOther')
  states.update(first.ID, { AuditStatus: 2 })
  // One task in approval is enough to block the deletion of the whole plan item.
  expect(await refused('DELETE', `ProjectPlan/New/${made.ID}`)).toBe('任务「重新放线」正在审批中，不能修改或删除')
  states.update(first.ID, { AuditStatus: 0 })
  // Also deletes the child item and the remaining task, as the next checks show.
  expect(await saved('DELETE', `ProjectPlan/New/${made.ID}`)).toBe('删除成功！')
  const left = (await site.get<Plan[]>(`${api}/ProjectPlan/New`)).map(({ ID }) => ID)
  expect(left).not.toContain(child.ID)
  expect(await refused('GET', `ProjectOther/${first.ID}`)).toContain('不存在')
})

test('plan items, including child items, are listed only in their own plan', async () => {
  const [{ ID: ProjectNewPlanClass_ID }, none] = await Promise.all([
    site.get<Plan>(`${api}/ProjectNewPlanClass/TryGet`, { name: '总控计划' }),
    site.get(`${api}/ProjectNewPlanClass/TryGet`, { name: '年度计划' })
  ])
  expect(none).toBe('')
  const top = await saved<Plan>('POST', 'ProjectNewPlan/New', { Name: '立项', ProjectNewPlanClass_ID })
  // The child is sent without a plan class and must still be listed in its parent's plan.
  await saved('POST', 'ProjectNewPlan/New', { Name: '可研', Parent: { ID: top.ID } })
  const names = async (projectNewPlanClassID: string) =>
    (await site.get<Plan[]>(`${api}/ProjectNewPlan/New`, { where: '', projectNewPlanClassID })).map(({ Name }) => Name)
  expect([await names(ProjectNewPlanClass_ID), await names('')]).toEqual([['立项', '可研'], []])
})

test('only the responsible user can publish a task, and its executors can forward and complete it', async () => {
  const NavToken = 'works'
  const task = await saved<Task>('POST', 'ProjectOther?associateFlag=false', {
    Title: '材料复验',
    SysUser_ID: site.UserID,
    NavToken,
    Tags: '["质量"]',
    AnnexFile: '[{"FileID":"a","FileName":"清单"}]'
  })
  const to = (who: Caller) => ({ TransferUserInfo: [{ TransID: who.UserID }] })
  const at = `ProjectOther/${task.ID}`
  // The site user is responsible for the task, and being an admin doesn't replace that.
  expect(await refused('POST', `${at}/TransferTask/2`, to(boss), admin)).toBe('负责人才能发布任务！')
  expect(await refused('POST', `${at}/CompleteTask`, {})).toBe('任务还未发布，不能进行操作！')
  expect(await saved('POST', `${at}/TransferTask/2`, to(boss))).toMatchObject({ BasicTaskStatus: 1 })
  expect(await saved('POST', `${at}/TransferTask/1`, to(admin), boss)).toMatchObject({ IsTurnDo: true })
  expect(await saved('GET', at, undefined, admin)).toMatchObject({
    IsTurnDo: false,
    IsTurnRead: true,
    ProjectOtherExecutors: [
      { Type: 2, ToUserID: boss.UserID },
      { Type: 1, ToUserID: admin.UserID }
    ]
  })
  // The task is published by now, so the refusal is about forwarding. Having received it from the
  // boss doesn't allow admin to publish it to others.
  expect(await refused('POST', `${at}/TransferTask/2`, to(site), admin)).toBe('您不能转交该任务！')

  // SeenState names the users the sender expects to remind. Only the boss still has to act, so
  // naming admin is refused and no reminder is sent.
  expect(await refused('POST', `${at}/Reminders?SeenState=${admin.UserID}`)).toBe('该数据已有变化，请核对后再操作')
  await saved('POST', `${at}/Reminders?SeenState=${boss.UserID}`)
  const urged = await site.get<{ SystemNoticeReceivers: object[] }[]>(`/api/SystemNotice/RecordID/${task.ID}`)
  expect(urged).toMatchObject([{ SystemNoticeReceivers: [{ UserID: boss.UserID }] }])

  await saved('POST', 'ProjectOtherTaskReply', { Content: '已送检', ProjectOther: { ID: task.ID } }, boss)
  const where = `ProjectOther.ID=Guid("${task.ID}")`
  expect(await site.get(`${api}/ProjectOtherTaskReply`, { where })).toMatchObject([{ Content: '已送检', CreatedBy: boss.UserID }])

  // Only the new file is sent. It is added to the task's files and doesn't replace them.
  const done = await saved<Task>('POST', `${at}/CompleteTask`, { Title: '材料复验', AnnexFile: '[{"FileID":"b","FileName":"报告"}]' }, boss)
  expect(done).toMatchObject({ BasicTaskStatus: 2, IsTurnDo: false })
  expect(JSON.parse(done.AnnexFile)).toMatchObject([{ FileID: 'a' }, { FileID: 'b' }])
  expect(await site.get(`${api}/ProjectOther/GetTags`, { navToken: NavToken })).toEqual(['质量'])
})

test("a task has at most one plan item, and can't be deleted while it has one; new tasks are listed first", async () => {
  const NavToken = 'planned'
  // The extra fields come last, so they can also replace the NavToken.
  const add = (Title: string, flag = false, dates = {}) =>
    saved<Task>('POST', `ProjectOther?associateFlag=${flag}`, { Title, NavToken, ...dates })
  const tied = await add('样板验收', true)
  const free = await add('样板拆除')
  expect([tied.IsSynchronous, free.IsSynchronous]).toEqual([true, false])
  // Saving with the flag again must not create a second plan item.
  await saved('PUT', `ProjectOther/${tied.ID}?associateFlag=true`, { ...tied, Title: '样板间验收' })
  expect(await refused('DELETE', `ProjectOther/${tied.ID}`)).toBe('样板间验收为同步任务，且有对应的计划，无法删除！')

  const items = async () => (await site.get<Plan[]>(`${api}/ProjectPlan/New`)).filter(({ Name }) => Name.startsWith('样板'))
  // The task has its new title, but the item keeps the name it was created with.
  expect(await items()).toMatchObject([{ Name: '样板验收', ProjectOthers: [{ ID: tied.ID, Title: '样板间验收' }] }])
  await saved('POST', 'ProjectPlan/New/NewCreatePlans', { ProjectState: 0 })
  // The first call gives the free task its item. The second finds nothing to do, so there are
  // still two items.
  await saved('POST', 'ProjectPlan/New/NewCreatePlans', { ProjectState: 0 })
  const all = await items()
  expect(all.map(({ Name }) => Name)).toEqual(['样板验收', '样板拆除'])

  // An item with several tasks lasts until the last one has ended.
  const itemAfter = async (StartDateTime: string, ActualEndDateTime?: string) => {
    // Uses another NavToken, so these tasks don't appear in the list of titles below.
    await add('样板清理', true, { NavToken: 'cleaning', StartDateTime, ActualEndDateTime })
    return (await items()).at(-1)
  }
  expect(await itemAfter('2026-03-02', '2026-03-05')).toMatchObject({ PlanBeginDate: '2026-03-02', ActualEndDate: '2026-03-05' })
  // The second task has no actual end, so the item has none either, and its start moves to the
  // earlier date.
  expect(await itemAfter('2026-03-01')).toMatchObject({ PlanBeginDate: '2026-03-01', ActualEndDate: null })

  // Removes the item of the tied task. Unlike the work items in the first test, this task outlives
  // its item.
  await saved('DELETE', `ProjectPlan/New/${all[0]?.ID}`)
  const titles = async (order = 'Sort desc') =>
    (await site.get<Task[]>(`${api}/ProjectOther`, { where: `NavToken="${NavToken}"`, order })).map(({ Title }) => Title)
  expect(await titles()).toEqual(['样板拆除', '样板间验收'])
  await saved('POST', `ProjectOther/${tied.ID}/MoveUpDown/1`)
  expect(await titles()).toEqual(['样板间验收', '样板拆除'])
  // A form that was opened before the move sends the whole record, with its old place.
  await saved('PUT', `ProjectOther/${free.ID}`, { ...free, Description: '含支架' })
  // Ascending order is the reverse of the list on screen, so the moved task is still on top there
  // and the old place in the form was ignored.
  expect(await titles('Sort')).toEqual(['样板拆除', '样板间验收'])
})

test("the chart of the project's plan shows the current plan, and other schemes show their own tasks", async () => {
  const { rows } = await startServer()
  const scheme = (fields: object) => rows.table('ProjectProcessPlanSchemes').insert(project, { ID: rows.newID(), ...fields }).ID
  // Only the first scheme is marked to show the plan. The other has a stored task of its own.
  const [plan, storeys] = [scheme({ Name: '施工进度计划', ShowsPlan: true }), scheme({ Name: '主体进度' })]
  rows.table('ProjectProcessPlan').insert(project, { ID: rows.newID(), Name: '一层', ProjectProcessPlanScheme_ID: storeys })
  const item = await saved<Plan>('POST', 'ProjectPlan/New', { Name: '主体结构', PlanBeginDate: '2026-03-01', PlanEndDate: '2026-05-01' })
  // Renamed after it was created, so a copy made earlier would show the old name.
  await saved('PUT', `ProjectPlan/New/${item.ID}`, { Name: '主体封顶', ActualEndDate: '2026-04-28' })

  const tasks = (ID: string) =>
    site.get(`/api/${project}/Report/ProjectProcessPlan`, { where: `ProjectProcessPlanScheme.ID=GUID("${ID}")` })
  expect(await tasks(storeys)).toMatchObject([{ Name: '一层' }])
  // Items of earlier tests may be in the chart as well, so it is searched for this one.
  expect(await tasks(plan)).toContainEqual(expect.objectContaining({ Name: '主体封顶', PlanEnd: '2026-05-01', ActualEnd: '2026-04-28' }))
})
