/** Builds the app, and serves it with new demo data. */
import { execFile, spawn } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Readable } from 'node:stream'
import { promisify } from 'node:util'
import { build } from 'vite'

export interface Site {
  url: string
  /** The folder with the built files of the app. */
  dist: string
  close(): void
}

/** Builds the app and compresses its files, like `npm start`. Returns their folder. */
export async function buildApp(): Promise<string> {
  const dist = mkdtempSync(join(tmpdir(), 'dist-'))
  await build({ logLevel: 'warn', build: { outDir: dist, emptyOutDir: false } })
  await promisify(execFile)(process.execPath, ['--import', 'tsx', 'scripts/compress.ts'], { env: { ...process.env, DIST: dist } })
  return dist
}

/** Returns the URL that a server prints once it is ready. Throws if the server ends before. */
export async function urlOf(stdout: Readable): Promise<string> {
  let said = ''
  for await (const piece of stdout.iterator({ destroyOnReturn: false })) {
    said += piece
    const [url] = /http:\S+(?=\s)/.exec(said) ?? []
    if (!url) continue
    stdout.resume()
    return url
  }
  throw new Error(`The server has not started: ${said}`)
}

/** Starts the server in its own process, which can be ended at any time. */
export async function startServer(dist: string, main = 'server/main.ts'): Promise<Site> {
  const folder = mkdtempSync(join(tmpdir(), 'site-'))
  const env = { ...process.env, DIST: dist, DB_FILE: join(folder, 'site.db'), HOST: '127.0.0.1', PORT: '0' }
  const server = spawn(process.execPath, ['--import', 'tsx', main], { env, stdio: ['ignore', 'pipe', 'inherit'] })
  return {
    url: await urlOf(server.stdout),
    dist,
    close() {
      server.kill('SIGKILL')
      rmSync(folder, { recursive: true, force: true })
    }
  }
}

export async function serveSite(): Promise<Site> {
  const site = await startServer(await buildApp())
  return {
    ...site,
    close() {
      site.close()
      rmSync(site.dist, { recursive: true, force: true })
    }
  }
}
