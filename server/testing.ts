/** For the server's tests: the server on a database of its own, and the people who call it. */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Hono } from 'hono'
import { afterAll } from 'vitest'

const folder = mkdtempSync(join(tmpdir(), 'server-'))
process.env.DB_FILE = join(folder, 'test.db')
afterAll(() => rmSync(folder, { recursive: true }))

const organisation = '31111111-2222-4333-8444-555555555555'

/** An organisation, its creator and two members: the demo data comes only to an empty database. */
async function settle(): Promise<void> {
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

/** The server as it was started last: what people hold outlives a restart. */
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

/** Someone who is logged in. */
async function as(name: string) {
  const { data } = await call<{ Token: string; OrzID: string; UserID: string }>('', 'POST', `/api/Home/Login?name=${name}&password=demo123`)
  return {
    ...data,
    call: <T>(method: string, address: string, body?: unknown) => call<T>(data.Token, method, address, body),
    get: async <T>(address: string, query: Record<string, string> = {}) =>
      (await call<T>(data.Token, 'GET', `${address}?${new URLSearchParams(query)}`)).data
  }
}
export type Caller = Awaited<ReturnType<typeof as>>

/** Starts the server with what its database holds. Tests take its modules from here, so that they meet in that database. */
export async function start() {
  await settle()
  app = (await import('./app')).app
  return {
    as,
    /** Calls with a token, or with none. */
    call,
    /** As a picture's address is opened: without a token. */
    fetch: async (address: string, asked?: RequestInit) => app.request(address, asked),
    people: await import('./people'),
    rows: await import('./rows')
  }
}
