/*
 * Dispatches pairs of clicks on freshly made buttons and counts how many reach the second one,
 * with the listener of `ignoreDoubleTaps` installed once for all cases.
 */
import { afterEach, beforeAll, expect, test, vi } from 'vitest'
import { ignoreDoubleTaps } from './doubleTap'

beforeAll(ignoreDoubleTaps)
afterEach(() => {
  document.body.innerHTML = ''
})

const pause = (milliseconds: number) => new Promise(done => setTimeout(done, milliseconds))
function control(label: string) {
  const button = document.createElement('button')
  const tapped = vi.fn()
  button.setAttribute('aria-label', label)
  button.addEventListener('click', tapped)
  document.body.append(button)
  return {
    tapped,
    // `detail` must not be 0, or the listener would skip the click as one made by a script or
    // keyboard.
    tap: (x = 100) => button.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, detail: 1, clientX: x }))
  }
}

test.each([
  ['a control that the first tap has opened ignores the second tap', ['开始时间', '关闭'], 60, 100, 0],
  ['a later tap counts', ['开始时间', '关闭'], 450, 100, 1],
  ['a quick tap elsewhere counts', ['开始时间', '关闭'], 60, 200, 1],
  ['the field of a tapped label receives its click', ['标签', '选项'], 0, 100, 1],
  ['several pages can be left quickly', ['返回', '返回'], 60, 100, 1]
])('%s', async (_, [first = '', second = ''], milliseconds, x, times) => {
  // The listener remembers the last tap across cases. Waiting longer than its limit of 400 ms
  // keeps the previous case's tap from counting as the first.
  await pause(450)
  control(first).tap()
  const next = control(second)
  // With 0 there must be no timer at all: the second click has to follow within 20 ms to pass as a
  // label's.
  if (milliseconds) await pause(milliseconds)
  next.tap(x)
  expect(next.tapped).toHaveBeenCalledTimes(times)
})
