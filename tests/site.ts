/** Builds the app, and serves it with new demo data. */
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build, type Plugin } from 'vite'

/** Starts the server in its own process, which can be ended at any time. */
export async function serveSite(...plugins: Plugin[]): Promise<{ url: string; close(): void }> {
  const folder = mkdtempSync(join(tmpdir(), 'site-'))
  const DIST = join(folder, 'dist')
  await build({ logLevel: 'warn', plugins, build: { outDir: DIST, emptyOutDir: false } })
  const env = { ...process.env, DIST, DB_FILE: join(folder, 'site.db'), HOST: '127.0.0.1', PORT: '0' }
  const server = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts'], { env, stdio: ['ignore', 'pipe', 'inherit'] })
  let said = ''
  while (!/http:\S+\s/.test(said)) said += String((await once(server.stdout, 'data'))[0])
  server.stdout.resume()
  return {
    url: /http:\S+/.exec(said)?.[0] ?? '',
    close() {
      server.kill('SIGKILL')
      rmSync(folder, { recursive: true, force: true })
    }
  }
}
