/** Finds the page of a path. Only the login page comes with the app's first part. */
import type { Component } from 'vue'
import { wholeVant } from '@/look/vant'

export async function loadPage(path: string): Promise<Component> {
  if (path === '/pages/login/login') return (await import('./login/login.vue')).default
  const [{ findPage }] = await Promise.all([import('./table'), wholeVant()])
  return findPage(path)
}
