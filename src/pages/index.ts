/** Loads pages by their path. Only the login page is part of the first bundle; the others are loaded while the user logs in. */
import type { Component } from 'vue'
import { loginPage } from '@/common/pages'
import { loadWholeVant } from '@/look/vant'
import { loadCode, prefetchCode } from '@/runtime/code'
import { mode } from '@/store/keys'
import { versionConfig } from '@/store/tabs'
import login from './login/login.vue'

let table: typeof import('./table') | undefined
const loadTable = () => import('./table')
const loadCharts = () => import('@/components/charts/Drawing.vue')
/** Without its font, the component library shows boxes instead of icons while the phone is offline. */
const loadIcons = () => document.fonts.load('16px vant-icon')

async function loadCodeOf(path: string): Promise<Component> {
  if (path === loginPage) {
    const loadHomePages = async () => (await loadTable()).loadPagesLike(versionConfig(mode.value).tabPath)
    void prefetchCode(loadTable, () => Promise.all([import('@/look/vantAll'), loadHomePages()]))
    return login
  }
  ;[table] = await Promise.all([loadCode(loadTable), loadWholeVant()])
  const { findPage, loadPagesLike } = table
  void prefetchCode(() => loadPagesLike(path), loadCharts, loadIcons)
  return findPage(path)
}

export const loadPage = (path: string): Component | Promise<Component> => table?.loadedPage(path) ?? loadCodeOf(path)

/** Whether the app has a page at this path. Only called once a page is open. */
export const hasPage = (path: string): boolean => !!table?.hasPage(path)
