import { createEngine, type Engine } from '../../src/hybrid/engine/engine'
import { publish } from '../../src/hybrid/engine/globals'

declare global {
  interface Window {
    engine: Engine
    open: typeof open
  }
}

/**
 * The viewer without the app around it. Query: `model` (repeated) is the address of a package, `size` makes the viewer
 * `400x300` instead of the whole window, `cube=0` leaves the cube out.
 */
const query = new URLSearchParams(location.search)
const container = document.getElementById('viewer') as HTMLElement
const [width, height] = query.get('size')?.split('x') ?? []
if (width && height) Object.assign(container.style, { width: `${width}px`, height: `${height}px` })

window.engine = createEngine(container, { cube: query.get('cube') !== '0' })
publish(window.engine, window)
