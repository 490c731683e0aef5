/** For the browser tests: the app as it is built, served with an empty database that the demo data fills. */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { serve } from '@hono/node-server'
import { build } from 'vite'
import type { TestProject } from 'vitest/node'

declare module 'vitest' {
  interface ProvidedContext {
    /** The address of the app and its server. */
    url: string
  }
}

export default async function setup(project: TestProject): Promise<() => void> {
  const folder = mkdtempSync(join(tmpdir(), 'site-'))
  process.env.DB_FILE = join(folder, 'site.db')
  await build({ logLevel: 'warn' })
  const { site } = await import('../server/site')
  const server = await new Promise<ReturnType<typeof serve>>(done => {
    const started = serve({ fetch: site.fetch, hostname: '127.0.0.1', port: 0 }, ({ port }) => {
      project.provide('url', `http://127.0.0.1:${port}`)
      done(started)
    })
  })
  return () => {
    server.close()
    rmSync(folder, { recursive: true })
  }
}
