import { encode } from 'uqr'
import { make, openWindow } from './windows'

/** The code that leads to something, and what it is called. */
export interface Code {
  address: string
  name: string
  /** Keeps a record of it. */
  keep(): Promise<void>
}

function draw(address: string): HTMLCanvasElement {
  // Without the empty border it can't be found; a seventh of it may be dirty.
  const { data: rows, size: side } = encode(address, { border: 4, ecc: 'M' })
  const scale = Math.ceil(440 / side)
  const canvas = make('canvas', { width: side * scale, height: side * scale })
  canvas.style.width = '220px'
  const paper = canvas.getContext('2d')
  if (!paper) return canvas
  paper.fillStyle = '#fff'
  paper.fillRect(0, 0, canvas.width, canvas.height)
  paper.fillStyle = '#000'
  for (const [y, row] of rows.entries()) for (const [x, dark] of row.entries()) if (dark) paper.fillRect(x * scale, y * scale, scale, scale)
  return canvas
}

/** Shows a code, which can be kept. */
export function showCode({ address, name, keep }: Code): void {
  const content = make('div', { className: 'desk-code' })
  const button = make('button', { type: 'button', textContent: '保存' })
  content.append(draw(address), name, button)
  const { dialog, closed } = openWindow('构件二维码', '300px', 'fit-content', content)
  void closed.then(() => dialog.remove())
  button.onclick = async () => {
    button.disabled = true
    await keep().then(
      () => dialog.close(),
      () => {
        button.disabled = false
      }
    )
  }
}
