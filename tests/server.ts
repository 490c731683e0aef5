/** Starts a server for the browser tests of each project. All use the same build. */
import { rmSync } from 'node:fs'
import type { TestProject } from 'vitest/node'
import { buildApp, startServer } from './site'

declare module 'vitest' {
  interface ProvidedContext {
    /** The URL of the server, which also serves the app to browsers. */
    url: string
    /** The folder with the app's built files, if the tests run in the installed app. */
    installed?: string
    /** Whether the server is an organisation's own, and knows nothing of what docs/servers.md calls optional. */
    isOwnServer: boolean
  }
}

const [installed, own] = ['tests/installed/server.ts', 'tests/organisation/server.ts']
/** The servers of the projects that don't use the local server as it is. */
const servers: Record<string, string> = { installed, webkit: installed, organisation: own }

const shared = globalThis as { builtApp?: Promise<string> }

export default async function setup(project: TestProject): Promise<() => void> {
  shared.builtApp ??= buildApp()
  const dist = await shared.builtApp
  const main = servers[project.name]
  const { url, close } = await startServer(dist, main)
  project.provide('url', url)
  project.provide('installed', main === installed ? dist : undefined)
  project.provide('isOwnServer', main === own)
  return () => {
    close()
    rmSync(dist, { recursive: true, force: true })
  }
}
