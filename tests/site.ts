/** Builds the app, and serves it with new demo data. */
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build, type Plugin } from 'vite'

export interface Site {
  url: string
  /** The folder with the built files of the app. */
  dist: string
  close(): void
}

export async function buildApp(...plugins: Plugin[]): Promise<string> {
  const dist = mkdtempSync(join(tmpdir(), 'dist-'))
  await build({ logLevel: 'warn', plugins, build: { outDir: dist, emptyOutDir: false } })
  return dist
}

/** Starts the server in its own process, which can be ended at any time. */
export async function startServer(dist: string, main = 'server/main.ts'): Promise<Site> {
  const folder = mkdtempSync(join(tmpdir(), 'site-'))
  const env = { ...process.env, DIST: dist, DB_FILE: join(folder, 'site.db'), HOST: '127.0.0.1', PORT: '0' }
  const server = spawn(process.execPath, ['--import', 'tsx', main], { env, stdio: ['ignore', 'pipe', 'inherit'] })
  let said = ''
  while (!/http:\S+\s/.test(said)) said += String((await once(server.stdout, 'data'))[0])
  server.stdout.resume()
  return {
    url: /http:\S+/.exec(said)?.[0] ?? '',
    dist,
    close() {
      server.kill('SIGKILL')
      rmSync(folder, { recursive: true, force: true })
    }
  }
}

export async function serveSite(...plugins: Plugin[]): Promise<Site> {
  const site = await startServer(await buildApp(...plugins))
  return {
    ...site,
    close() {
      site.close()
      rmSync(site.dist, { recursive: true, force: true })
    }
  }
}
