/*
 * Runs the API server inside this process on a temporary database, and derives its rate from the
 * CPU time that the process uses. Requests go straight to the `request` method of the Hono app, so
 * no network is involved. A rate below its minimum sets the exit code, and the other queries still
 * run. `benchLogins` then uses the same app and token, so it must end before the folder is
 * removed.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Hono } from 'hono'
import { formatResult } from './meter'

const amount = 100_000
/** The requests, each with its lowest acceptable number of responses per second. */
const questions = {
  'no filter': ['1=1', 2000],
  equality: ['AuditStatus=3', 2000],
  'text search': ['Name.Contains("777层")', 800]
} as const
/** Requests per round. The first rounds also warm up the server. */
const perRound = 200

/** Prints how many requests for the first sorted page of 100,000 records the server handles per second of CPU time. */
async function benchServer(): Promise<void> {
  const folder = mkdtempSync(join(tmpdir(), 'bench-'))
  // Must come before the imports below. Static imports would run before this assignment, so a
  // module that reads the path while it loads would miss it.
  process.env.DB_FILE = join(folder, 'site.db')
  const { organisations, projects, users } = await import('../server/people')
  const { newID, table } = await import('../server/rows')
  const { runInTransaction } = await import('../server/transaction')
  const { addAccount, logIn } = await import('../server/sessions')

  const [user, organisation, project] = [newID(), newID(), newID()]
  users.insert('', { ID: user, UserName: '测试' })
  addAccount('bench', '', user)
  organisations.insert('', { ID: organisation, Name: '测试', CreatedBy: user })
  projects.insert(organisation, { ID: project, Name: '测试', ProjectType: 0, CreatedBy: user, CreatedTime: '' })
  const stations = table('ProjectSideStation')
  runInTransaction(() => {
    for (let i = 0; i < amount; i++) {
      // The times are a minute apart, so the sorted order has no ties. The cut removes
      // milliseconds and zone: the first is 2023-11-14T22:13:20.
      const CreatedTime = new Date(1_700_000_000_000 + i * 60_000).toISOString().slice(0, 19)
      // With these values, `AuditStatus=3` matches 16,667 records (3, 9, 15 …), and the text
      // search 100 (777, 1777 … 99777).
      stations.insert(project, { ID: newID(), Name: `三号楼${i}层混凝土浇筑检查`, AuditStatus: i % 6, CreatedTime })
    }
  })

  const { app } = await import('../server/app')
  const { Token } = await logIn('bench', '', '')
  for (const [kind, [where, least]] of Object.entries(questions)) {
    const query = new URLSearchParams({ where, order: 'CreatedTime desc', take: '12', skip: '0' })
    const ask = async () => {
      const answer = await app.request(`/api/Pro/${project}/ProjectSideStation?${query}`, { headers: { Authorization: `Bearer ${Token}` } })
      const rows = (await answer.json()) as unknown[]
      // An empty answer would be cheap to produce and make the rate meaningless.
      if (!rows.length) throw new Error(`Nothing found by ${where}`)
    }
    const times: number[] = []
    for (let round = 0; round < 5; round++) {
      const before = process.cpuUsage()
      for (let i = 0; i < perRound; i++) await ask()
      const { user, system } = process.cpuUsage(before)
      // Microseconds per request: 200 requests that take 80,000 µs give 400, which is 2,500
      // answers per second below.
      times.push((user + system) / perRound)
    }
    // The fastest round counts, which leaves out the warm-up.
    const rate = Math.round(1_000_000 / Math.min(...times))
    if (rate < least) process.exitCode = 1
    console.log(`Server, ${kind} over ${amount} records: ${rate} answers/s${rate < least ? ` (too few: ${least} wanted)` : ''}`)
  }
  await benchLogins(app, `/api/Pro/${project}/ProjectSideStation?take=12`, Token)
  rmSync(folder, { recursive: true })
}

/** Measures how long a request takes while many users log in at once. */
async function benchLogins(app: Hono, address: string, token: string): Promise<void> {
  const wait = async () => {
    const start = performance.now()
    await app.request(address, { headers: { Authorization: `Bearer ${token}` } })
    return performance.now() - start
  }
  const waits = async () => {
    const times: number[] = []
    for (let round = 0; round < 30; round++) {
      times.push(await wait())
      await new Promise(done => setTimeout(done, 10))
    }
    return times
  }
  const quiet = calculateMean(await waits())
  // Not awaited yet, so that the logins are under way while the reader is measured again.
  const logins = Promise.all(
    Array.from({ length: 200 }, () => app.request('/api/Home/Login?name=bench&password=&deviceToken=', { method: 'POST' }))
  )
  const busy = calculateMean(await waits())
  await logins
  console.log(`Server, a reader while 200 people log in: ${formatResult(busy / quiet, 20, 'times as long as otherwise')}`)
}
const calculateMean = (times: number[]): number => times.reduce((sum, time) => sum + time, 0) / times.length

// Has to stay below `calculateMean`, because a `const` can't be used before its line has run.
await benchServer()
