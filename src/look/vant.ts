/** Registers the component library: a few components at the start, the others with the first page after the login. */
import './first.css'
import { ActionSheet, Button, Cell, CellGroup, Dialog, Divider, Field, Popup, Toast } from 'vant'
import { type App, type Plugin, watchPostEffect } from 'vue'
import { loadCode } from '@/runtime/code'
import { enterDialog } from '@/runtime/modal'
import { extendSetup } from './extendSetup'

extendSetup(Popup, (_, props, { attrs }, instance) => {
  const popup = instance as unknown as { popupRef: { value?: HTMLElement } }
  watchPostEffect(onCleanup => {
    const element = props.show ? popup.popupRef.value : undefined
    if (element?.getAttribute('role') === 'dialog') onCleanup(enterDialog(element, Boolean(attrs['aria-modal'] ?? props.overlay)))
  })
  return undefined
})

/** The largest window height for each width. A smaller height means that the keyboard is open. */
const fullHeights = new Map<number, number>()
/**
 * Sets `data-keyboard` on the root element while the keyboard is open, but not if the window is low for another reason, such as landscape
 * orientation. A media query in a stylesheet would recalculate the styles of every open page.
 */
function markKeyboard(): void {
  const full = Math.max(innerHeight, fullHeights.get(innerWidth) ?? 0)
  fullHeights.set(innerWidth, full)
  const isOpen = innerHeight < full * 0.8 && innerHeight < 600
  document.documentElement.toggleAttribute('data-keyboard', isOpen)
  // In some web views, the keyboard covers the focused field.
  if (isOpen && document.activeElement?.matches('input, textarea')) document.activeElement.scrollIntoView({ block: 'nearest' })
}

const first: Plugin[] = [ActionSheet, Button, Cell, CellGroup, Dialog, Divider, Field, Toast]
let root: App
export function useVant(app: App): void {
  addEventListener('resize', markKeyboard)
  markKeyboard()
  root = app
  for (const part of first) app.use(part)
}

let all: Promise<void> | undefined
async function loadAll(): Promise<void> {
  const { default: Vant } = await loadCode(() => import('./vantAll'))
  // The library passes every component to `use`, which warns about those that are already registered.
  const use = (part: Plugin): App => (first.includes(part) ? root : root.use(part))
  Vant.install(Object.create(root, { use: { value: use } }))
}
/** Loads the other components once. After a failure, the next call tries again. */
export const loadWholeVant = (): Promise<void> => {
  all ??= loadAll().catch(error => {
    all = undefined
    throw error
  })
  return all
}
