/** Prints the CPU time for each list of 10,000 approvals: one page, and the total count. */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { formatResult } from './meter'

const amount = 10_000
/** The limit for one list in milliseconds of CPU time. */
const most = 10

const folder = mkdtempSync(join(tmpdir(), 'bench-'))
// Must be set before the server modules load. That is why they are imported dynamically: static
// imports would be evaluated before this line.
process.env.DB_FILE = join(folder, 'site.db')
const { projects, organisations, users } = await import('../server/people')
const { newID } = await import('../server/rows')
const { runInTransaction } = await import('../server/transaction')
const { addAccount, logIn } = await import('../server/sessions')
const { timeText } = await import('../server/clock')
const { instances } = await import('../server/workflow/model')
const { end, taskOf } = await import('../server/workflow/tasks')
const { inboxTypes, stepTypes, taskStates } = await import('../src/entities/workflow')

const [organisation, project] = [newID(), newID()]
const people = Array.from({ length: 40 }, (_, turn) => users.insert('', { ID: newID(), UserName: `员工${turn}` }))
const [me] = people
if (!me) throw new Error('Nobody is there')
addAccount('bench', '', me.ID)
organisations.insert('', { ID: organisation, Name: '测试', CreatedBy: me.ID })
projects.insert(organisation, { ID: project, Name: '测试', ProjectType: 0, CreatedBy: me.ID, CreatedTime: '' })

/**
 * Wraps around the end of the list, so turn 41 of 40 people gives index 1. The list must not be
 * empty.
 */
const pickCyclic = <T>(from: readonly T[], turn: number): T => from[turn % from.length] as T
const person = (turn: number) => {
  const { ID, UserName } = pickCyclic(people, turn)
  return { UserID: ID, UserName }
}

/** Creates approvals with up to four steps, of many applicants and in all states. */
function addApproval(turn: number): void {
  const applicant = person(turn)
  // The offsets spread the members over the people: turn 3 at place 2 gives persons 17 and 25. At
  // place 0 both are the applicant.
  const task = (place: number, StepType: number = stepTypes.approval) =>
    taskOf({ StepID: String(place), StepName: `第${place}步`, StepType }, [person(turn + place * 7), person(turn + place * 11)])
  const closed = (place: number) => {
    const begun = task(place, place ? stepTypes.approval : stepTypes.start)
    const by = begun.Members[0]
    return { ...begun, TaskStatus: taskStates.passed, EndUserID: by?.UserID ?? '', EndUserName: by?.UserName ?? '' }
  }
  // Changes every seven turns: 0 to 6 get 2, 7 to 27 get 3, 28 to 34 get 4, 35 to 41 get 5, then
  // it starts again. With the plain turn, person 0, who applies at turns 0, 40 and 80, would meet
  // only every second entry.
  const InstanceAuditStatus = pickCyclic([2, 3, 3, 3, 4, 5], Math.floor(turn / 7))
  const done = Array.from({ length: 1 + (turn % 4) }, (_, place) => closed(place))
  // Status 2 keeps an open step at the end, the others get a closing one. At turn 5 the open step
  // falls to person 40 % 40 = 0, the user who logs in below.
  instances.insert('', {
    ID: newID(),
    InstanceName: `三号楼${turn}层混凝土浇筑旁站记录`,
    InstanceAuditStatus,
    WorkFlowType: 0,
    WorkFlowTemplate_ID: '',
    TableName: 'ProjectSideStations',
    PrimaryKeyValue: newID(),
    JsonData: JSON.stringify({ 工程名称: '三号楼', 旁站的问题及处理情况: '无。'.repeat(40) }),
    NavToken: '',
    HideData: '',
    Level: 0,
    ProjectType: 0,
    Organization_ID: organisation,
    ProjectInfo_ID: project,
    ApplyUserID: applicant.UserID,
    CreatedUserInfo: JSON.stringify(applicant),
    CreatedTime: timeText(1_700_000_000_000 + turn * 60_000),
    WorkFlowInstanceTasks: [...done, InstanceAuditStatus === 2 ? task(5) : end({ TaskStatus: taskStates.passed })]
  })
}
runInTransaction(() => {
  for (let turn = 0; turn < amount; turn++) addApproval(turn)
})

const { app } = await import('../server/app')
const headers = { Authorization: `Bearer ${(await logIn('bench', '', '')).Token}` }

/**
 * Requests go straight to the app in this process, so its CPU time covers the server's work and
 * the parsing of the answers. The count gets the same filter without the page size.
 */
async function fetchList(type: number, query: object): Promise<void> {
  const search = new URLSearchParams({ type: String(type), level: '0', opID: project, where: 'ProjectType=0', ...query })
  const rows = await (await app.request(`/api/SystemWorkFlowInstance?${search}&take=15`, { headers })).json()
  const count = await (await app.request(`/api/SystemWorkFlowInstance/Count?${search}`, { headers })).json()
  // An empty list would look fast, so it stops the run. Only the copied list may be empty.
  if (type !== inboxTypes.copied && !(rows.length && count)) throw new Error(`List ${type} answers nothing`)
}

// A new process needs up to 250 requests until its code is optimised.
for (let i = 0; i < 300; i++) await fetchList(inboxTypes.waiting, {})

/**
 * With 15 rows a page, skipping 60 gives the fifth. The search text occurs in the names of turns
 * 777, 1777 and so on up to 9777, ten in all.
 */
const questions = { 'first page': {}, 'fifth page': { skip: '60' }, search: { name: '777层' } }
for (const [list, type] of Object.entries(inboxTypes))
  for (const [kind, query] of Object.entries(questions)) {
    if (kind === 'search' && type !== inboxTypes.history) continue
    const times: number[] = []
    for (let round = 0; round < 8; round++) {
      const before = process.cpuUsage()
      for (let i = 0; i < 10; i++) await fetchList(type, query)
      const { user, system } = process.cpuUsage(before)
      // The sum is in microseconds for ten runs: 1,000 for milliseconds times 10 runs. So 60,000
      // becomes 6 ms. The divisor has nothing to do with the number of approvals.
      times.push((user + system) / 10_000)
    }
    // The lowest round counts, as other work on the machine can only add time.
    console.log(`Approvals, ${list}, ${kind} of ${amount}: ${formatResult(Math.min(...times), most, 'ms')}`)
  }
rmSync(folder, { recursive: true })
