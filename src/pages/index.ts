/** Finds the page of a path. Only the login page comes with the app's first part. */
import type { Component } from 'vue'
import { loginPage } from '@/common/pages'
import { wholeVant } from '@/look/vant'

let table: typeof import('./table') | undefined

export async function loadPage(path: string): Promise<Component> {
  if (path === loginPage) return (await import('./login/login.vue')).default
  ;[table] = await Promise.all([import('./table'), wholeVant()])
  return table.findPage(path)
}

/** Whether the app has such a page. Nobody asks before one of them is open. */
export const hasPage = (path: string): boolean => !!table?.isRoute(path)
