/** The app as it is built, served with an empty database that the demo data fills. */
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build, type Plugin } from 'vite'

/** In a process of its own, which ends at once whatever it is doing. */
export async function serveSite(...plugins: Plugin[]): Promise<{ url: string; close(): void }> {
  const folder = mkdtempSync(join(tmpdir(), 'site-'))
  const DIST = join(folder, 'dist')
  await build({ logLevel: 'warn', plugins, build: { outDir: DIST } })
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
