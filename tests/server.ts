/** Starts one server for all browser tests, and another one for those of the installed app. Both use the same build. */
import { rmSync } from 'node:fs'
import type { TestProject } from 'vitest/node'
import { buildApp, startServer } from './site'

declare module 'vitest' {
  interface ProvidedContext {
    /** The URL of the server, which also serves the app to browsers. */
    url: string
    /** The folder with the app's built files, if the tests run in the installed app. */
    installed?: string
  }
}

const shared = globalThis as { builtApp?: Promise<string> }

export default async function setup(project: TestProject): Promise<() => void> {
  shared.builtApp ??= buildApp()
  const dist = await shared.builtApp
  const isInstalled = project.name !== 'browser'
  const { url, close } = await startServer(dist, isInstalled ? 'tests/installed/server.ts' : undefined)
  project.provide('url', url)
  project.provide('installed', isInstalled ? dist : undefined)
  return () => {
    close()
    rmSync(dist, { recursive: true, force: true })
  }
}
