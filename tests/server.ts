/** Starts one server for all browser tests. */
import type { TestProject } from 'vitest/node'
import { serveSite } from './site'

declare module 'vitest' {
  interface ProvidedContext {
    /** The URL of the app and its server. */
    url: string
  }
}

export default async function setup(project: TestProject): Promise<() => void> {
  const { url, close } = await serveSite()
  project.provide('url', url)
  return close
}
