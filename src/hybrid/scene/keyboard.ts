/** Keyboard shortcuts: Control selects several elements, Shift starts a selection rectangle. */
import type { Engine } from '../engine/engine'
import type { Selection } from './selection'

/** Delay in milliseconds, so that the current rectangle can be finished after Shift is released. */
const settled = 500

export function listenToKeyboard({ commands, signal }: Engine, selection: Selection): void {
  const press = ({ key, shiftKey }: KeyboardEvent): void => {
    if (key === 'Control') selection.isAdding = true
    if (shiftKey) commands.StartRectCheck()
  }
  const release = ({ key }: KeyboardEvent): void => {
    if (key === 'Control') selection.isAdding = false
    if (key === 'Shift') setTimeout(() => signal.aborted || commands.CloseRectCheck(), settled)
  }
  document.addEventListener('keydown', press, { signal })
  document.addEventListener('keyup', release, { signal })
}
