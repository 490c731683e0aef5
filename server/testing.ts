/** For the server's tests: the server on a database of its own, and people who call it. */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Hono } from 'hono'
import { afterAll } from 'vitest'

const folder = mkdtempSync(join(tmpdir(), 'server-'))
process.env.DB_FILE = join(folder, 'test.db')
afterAll(() => rmSync(folder, { recursive: true }))

interface Answer<T> {
  status: number
  data: T
}

/** The server as it was started last: what people hold outlives a restart. */
let app: Hono

/** Loads the server as it starts, with what the database holds. Its modules come from here, so that they find that database. */
export async function start() {
  app = (await import('./app')).app
  const people = await import('./people')
  const rows = await import('./rows')

  async function call<T>(token: string, method: string, address: string, body?: unknown): Promise<Answer<T>> {
    const isForm = body instanceof FormData
    const answer = await app.request(address, {
      method,
      headers: { Authorization: `Bearer ${token}`, ...(!isForm && { 'Content-Type': 'application/json' }) },
      body: isForm ? body : JSON.stringify(body)
    })
    return { status: answer.status, data: (await answer.json()) as T }
  }

  return {
    people,
    rows,
    /** As a picture's address is opened: without a token. */
    fetch: async (address: string) => app.request(address),
    /** Calls with a token, or with none. */
    call,
    /** Calls as one of the demo's people. */
    async as(name: string) {
      const { data } = await call<{ Token: string; OrzID: string; UserID: string }>(
        '',
        'POST',
        `/api/Home/Login?name=${name}&password=demo123`
      )
      return {
        ...data,
        call: <T>(method: string, address: string, body?: unknown) => call<T>(data.Token, method, address, body),
        get: async <T>(address: string, query: Record<string, string> = {}) =>
          (await call<T>(data.Token, 'GET', `${address}?${new URLSearchParams(query)}`)).data
      }
    }
  }
}
