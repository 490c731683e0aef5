/** The component library: a few components from the start, all others with the first page after the login. */
import './first.css'
import { ActionSheet, Button, Cell, CellGroup, Dialog, Divider, Field, Toast } from 'vant'
import type { App } from 'vue'
import { loadCode } from '@/runtime/code'

/** Marks a low window, as the phone's keyboard leaves it. In a stylesheet, the query would restyle every open page. */
const low = matchMedia('(max-height: 600px)')
const measure = () => document.documentElement.toggleAttribute('data-low', low.matches)

let root: App
export function useVant(app: App): void {
  low.addEventListener('change', measure)
  measure()
  root = app
  for (const part of [ActionSheet, Button, Cell, CellGroup, Dialog, Divider, Field, Toast]) app.use(part)
}

let all: Promise<void> | undefined
async function loadAll(): Promise<void> {
  const { default: Vant } = await loadCode(() => import('./vantAll'))
  root.use(Vant)
}
/** Loads the other components once. After a failure, the next call tries again. */
export const wholeVant = (): Promise<void> => {
  all ??= loadAll().catch(error => {
    all = undefined
    throw error
  })
  return all
}
