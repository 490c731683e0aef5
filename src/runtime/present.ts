/** Lets a function open a dialog, and wait for its answer. */
import type { Component } from 'vue'
import { currentPage, type Presented } from './pages'

let count = 0

/**
 * Draws a component in the current page, as if it stood there, until it emits `answer`.
 * Leaving the page answers with nothing.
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
