/** Opens a component as a dialog from a function. */
import type { Component } from 'vue'
import { currentPage, type Presented } from './pages'

let count = 0

/**
 * Renders a component in the current page until it emits `answer`, and resolves to the emitted value. Resolves to `undefined` if the
 * user leaves the page.
 */
export function openDialog<A>(component: Component, props: Record<string, unknown>): Promise<A | undefined> {
  const presented: Presented[] = currentPage()?.presented ?? []
  return new Promise(resolve => {
    const one: Presented = {
      id: ++count,
      component,
      props,
      answer(value) {
        presented.splice(presented.indexOf(one), 1)
        resolve(value as A | undefined)
      }
    }
    presented.push(one)
  })
}
