/** The app as it is built, served with an empty database that the demo data fills. */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { serve } from '@hono/node-server'
import { build } from 'vite'

export async function serveSite(): Promise<{ url: string; close(): void }> {
  const folder = mkdtempSync(join(tmpdir(), 'site-'))
  process.env.DB_FILE = join(folder, 'site.db')
  process.env.DIST = join(folder, 'dist')
  await build({ logLevel: 'warn', build: { outDir: process.env.DIST } })
  const { site } = await import('../server/site')
  return new Promise(done => {
    const server = serve({ fetch: site.fetch, hostname: '127.0.0.1', port: 0 }, ({ port }) =>
      done({
        url: `http://127.0.0.1:${port}`,
        close() {
          server.close()
          rmSync(folder, { recursive: true })
        }
      })
    )
  })
}
