/** Keyboard shortcuts: Control selects several elements, Shift starts a selection rectangle. */
import type { Engine } from '../engine/engine'
import type { Selection } from './selection'

/** Delay in milliseconds, so that the current rectangle can be finished after Shift is released. */
const settled = 500

export function listenToKeyboard({ commands, state, signal }: Engine, selection: Selection): void {
  /** Whether the rectangle was started by Shift, not by a button of the page. */
  let isStarted = false
  function close(): void {
    if (isStarted && !signal.aborted) commands.CloseRectCheck()
    isStarted = false
  }

  const press = ({ key, shiftKey }: KeyboardEvent): void => {
    if (key === 'Control') selection.isAdding = true
    if (!shiftKey || state.KV_bRect) return
    isStarted = true
    commands.StartRectCheck()
  }
  const release = ({ key }: KeyboardEvent): void => {
    if (key === 'Control') selection.isAdding = false
    if (key === 'Shift') setTimeout(close, settled)
  }
  /** Another window has the focus, and gets the release of the keys. */
  const leave = (): void => {
    selection.isAdding = false
    close()
  }
  document.addEventListener('keydown', press, { signal })
  document.addEventListener('keyup', release, { signal })
  window.addEventListener('blur', leave, { signal })
}
