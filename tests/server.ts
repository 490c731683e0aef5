/** Starts a server for the browser tests of each project. */
import { rmSync } from 'node:fs'
import type { TestProject } from 'vitest/node'
import { getDelivered, type Place } from './delivered'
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

interface Setting {
  /** The server, if it isn't the local one as it is. */
  main?: string
  /** The phone on which the app is installed. */
  phone?: Place
}
const settings: Record<string, Setting> = {
  installed: { main: 'tests/installed/server.ts', phone: 'android' },
  webkit: { main: 'tests/installed/server.ts', phone: 'ios' },
  organisation: { main: 'tests/organisation/server.ts' }
}

const shared = globalThis as { builtApp?: Promise<string> }
/** Builds the app for the browsers of all projects. Unlike the one on phones, this build reports mistakes of developers. */
function buildOnce(): Promise<string> {
  shared.builtApp ??= buildApp()
  return shared.builtApp
}

export default async function setup(project: TestProject): Promise<() => void> {
  const { main, phone } = settings[project.name] ?? {}
  const dist = await (phone ? getDelivered(phone) : buildOnce())
  const { url, close } = await startServer(dist, main)
  project.provide('url', url)
  project.provide('installed', phone && dist)
  project.provide('isOwnServer', project.name === 'organisation')
  return () => {
    close()
    rmSync(dist, { recursive: true, force: true })
  }
}
