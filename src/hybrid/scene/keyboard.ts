/** Where there is a keyboard: Control chooses several elements, Shift draws a rectangle around them. */
import type { Engine } from '../engine/engine'
import type { Selection } from './selection'

/** The rectangle in hand ends before the next press counts. */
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
