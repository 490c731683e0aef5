/** Helpers for server tests: a server with its own database, and logged-in users. */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Hono } from 'hono'
import { afterAll } from 'vitest'

const folder = mkdtempSync(join(tmpdir(), 'server-'))
process.env.DB_FILE = join(folder, 'test.db')
afterAll(() => rmSync(folder, { recursive: true }))

const organisation = '31111111-2222-4333-8444-555555555555'

/** Creates an organisation with its creator and two members. The database is no longer empty then, so the server adds no demo data. */
async function addPeople(): Promise<void> {
  const { organisationMembers, organisations, users } = await import('./people')
  const { addAccount } = await import('./sessions')
  const { newID } = await import('./rows')
  if (users.all().length) return
  for (const name of ['admin', 'site', 'boss']) {
    const { ID } = users.insert('', { ID: newID(), UserName: name })
    addAccount(name, 'demo123', ID)
    organisationMembers.insert(organisation, { ID: newID(), UserID: ID })
    if (name === 'admin') organisations.insert('', { ID: organisation, Name: '岩帆工程咨询', CreatedBy: ID })
  }
}

interface Answer<T> {
  status: number
  data: T
}

/** The server that was started last. Logged-in users keep their tokens after a restart. */
let app: Hono

async function call<T>(token: string, method: string, address: string, body?: unknown): Promise<Answer<T>> {
  const isForm = body instanceof FormData
  const answer = await app.request(address, {
    method,
    headers: { Authorization: `Bearer ${token}`, ...(!isForm && { 'Content-Type': 'application/json' }) },
    body: isForm ? body : JSON.stringify(body)
  })
  return { status: answer.status, data: (await answer.json()) as T }
}

/** Logs a user in, and returns functions that send requests as this user. */
async function logIn(name: string) {
  const { data } = await call<{ Token: string; OrzID: string; UserID: string }>('', 'POST', `/api/Home/Login?name=${name}&password=demo123`)
  return {
    ...data,
    call: <T>(method: string, address: string, body?: unknown) => call<T>(data.Token, method, address, body),
    get: async <T>(address: string, query: Record<string, string> = {}) =>
      (await call<T>(data.Token, 'GET', `${address}?${new URLSearchParams(query)}`)).data
  }
}
export type Caller = Awaited<ReturnType<typeof logIn>>

/** Starts the server. Tests must import its modules from here, so that they use the same database. */
export async function startServer() {
  await addPeople()
  app = (await import('./app')).app
  const people = await import('./people')
  const rows = await import('./rows')
  return {
    logIn,
    /** Adds a project with these members. `admin`, who has created the organisation, needs no membership. */
    addProject(ID: string, ...members: Caller[]): void {
      // Some tests use the organisation of the demo data.
      const owner = people.organisations.all()[0]?.ID ?? organisation
      people.projects.insert(owner, { ID, Name: '滨江科创中心', ProjectType: 0, CreatedBy: '', CreatedTime: '' })
      for (const { UserID } of members) people.projectMembers.insert(ID, { ID: rows.newID(), UserID })
    },
    /** Sends a request with any token, or without one. */
    call,
    /** Opens a URL without a token, as images do. */
    fetch: async (address: string, asked?: RequestInit, env?: object) => app.request(address, asked, env),
    people,
    rows
  }
}
