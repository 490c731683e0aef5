/**
 * Every page of the app. A page lies at its route; `area.ts` and files in a folder "parts" are none.
 * The pages of a mode come in one bundle, which is as small as a photo: no page waits for code of its own.
 */
import type { Component } from 'vue'
import Unbuilt from '@/components/Unbuilt.vue'
import { loadCode } from '@/runtime/code'
import officeFrame from '../pagesOA/tab/tab.vue'
import projectFrame from './project/tab/tab.vue'
import frame from './tab/tab.vue'

export { isRoute } from './routes'

/** What the user sees first after the login. */
const frames: Record<string, Component> = {
  '/pages/tab/tab': frame,
  '/pages/project/tab/tab': projectFrame,
  '/pagesOA/tab/tab': officeFrame
}

/** Loads the pages that go with one of them. */
export const loadPagesLike = (path: string) => (path.startsWith('/pagesOA/') ? import('./officePages') : import('./projectPages'))

export async function findPage(path: string): Promise<Component> {
  if (frames[path]) return frames[path]
  const { pages } = await loadCode(() => loadPagesLike(path))
  return pages[`/src${path}.vue`] ?? pages[`/src${path}.ts`] ?? Unbuilt
}
