/**
 * Finds pages by their path: "/pages/tab/tab" is src/pages/tab/tab.vue. Every file in the folders of the pages is a page, except `area.ts`
 * and the files in folders named "parts". All pages of a mode share one bundle, which is as small as a photo, so that pages open at once.
 */
import type { Component } from 'vue'
import Unbuilt from '@/components/Unbuilt.vue'
import { loadCode } from '@/runtime/code'
import { noPageAt } from '@/runtime/pages'
import officeFrame from '../pagesOA/tab/tab.vue'
import { tabReady } from './project/tab/parts/addressed'
import projectFrame from './project/tab/tab.vue'
import frame from './tab/tab.vue'

type Pages = Record<string, Component>

/** The first pages after the login, which don't wait for a bundle. */
const frames: Pages = {
  '/pages/tab/tab': frame,
  '/pages/project/tab/tab': projectFrame,
  '/pagesOA/tab/tab': officeFrame
}

type Bundle = 'office' | 'project'
const bundleOf = (path: string): Bundle => (path.startsWith('/pagesOA/') ? 'office' : 'project')
const loaded: Partial<Record<Bundle, Pages>> = {}

/** Loads the bundle with the page at this path. */
export async function loadPagesLike(path: string): Promise<Pages> {
  const bundle = bundleOf(path)
  loaded[bundle] ??= (await (bundle === 'office' ? import('./officePages') : import('./projectPages'))).pages
  return loaded[bundle]
}

const pageIn = (pages: Pages, path: string): Component | undefined => frames[path] ?? pages[`/src${path}.vue`] ?? pages[`/src${path}.ts`]

/** True once this tab has its mode and project. */
let isTabReady = false

/** Returns the page at this path if its bundle is loaded. */
export function loadedPage(path: string): Component | undefined {
  const pages = loaded[bundleOf(path)]
  return isTabReady && pages ? pageIn(pages, path) : undefined
}

export async function findPage(path: string): Promise<Component> {
  await tabReady
  isTabReady = true
  const page = frames[path] ?? pageIn(await loadCode(() => loadPagesLike(path)), path)
  if (!page) console.error(noPageAt(path))
  return page ?? Unbuilt
}

/**
 * Whether the app has a page at this path. Also true until its bundle is loaded: the page itself then tells the user. Menu groups have the
 * path "#", which is in no bundle.
 */
export function hasPage(path: string): boolean {
  const pages = loaded[bundleOf(path)]
  return path !== '#' && (!pages || Boolean(pageIn(pages, path)))
}
