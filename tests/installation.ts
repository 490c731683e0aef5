/** An installation as an operator has it: without development packages, started with `npm start`, and updated in place. */
import { type ChildProcess, spawn } from 'node:child_process'
import { once } from 'node:events'
import { cpSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import app from '../package.json' with { type: 'json' }
import { urlOf } from './site'

const sources = ['hybrid', 'public', 'scripts', 'server', 'src', 'index.html', 'tsconfig.json', 'vite.config.ts']

/** Copies the packages that `npm ci --omit=dev` installs. */
function copyPackages(folder: string): void {
  const { packages } = JSON.parse(readFileSync('package-lock.json', 'utf8')) as { packages: Record<string, { dev?: boolean }> }
  const isNeeded = (path: string) => !packages[path]?.dev && !/node_modules\/\.(cache|vite)/.test(path)
  cpSync('node_modules', join(folder, 'node_modules'), { recursive: true, verbatimSymlinks: true, filter: isNeeded })
}

export interface Installation {
  /** Stops the server, and starts another version on the same port with the same records. Returns its URL. */
  start(version: string): Promise<string>
  close(): Promise<void>
}

export function install(): Installation {
  const folder = mkdtempSync(join(tmpdir(), 'installation-'))
  for (const name of sources) cpSync(name, join(folder, name), { recursive: true })
  copyPackages(folder)

  let server: ChildProcess | undefined
  let PORT = '0'
  async function stop(): Promise<void> {
    if (!server?.pid) return
    const closed = once(server, 'close')
    // npm runs the server in a child process: end the whole group.
    process.kill(-server.pid)
    await closed
    server = undefined
  }
  return {
    async start(version) {
      await stop()
      writeFileSync(join(folder, 'package.json'), JSON.stringify({ ...app, version }))
      const env = { ...process.env, NODE_ENV: 'production', PORT }
      const started = spawn('npm', ['start'], { cwd: folder, env, detached: true, stdio: ['ignore', 'pipe', 'inherit'] })
      server = started
      const url = await urlOf(started.stdout)
      PORT = new URL(url).port
      return url
    },
    async close() {
      await stop()
      rmSync(folder, { recursive: true, force: true })
    }
  }
}
