import { createEngine, type Engine } from '../../src/hybrid/engine/engine'
import { installGlobals, publish } from '../../src/hybrid/engine/globals'

declare global {
  interface Window {
    engine: Engine
    /** Resolves to the error messages when all models have been loaded or have failed. */
    loaded: Promise<string[]>
    /** Closes the viewer and opens it again. */
    reopen(): Promise<string[]>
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

function open(): Promise<string[]> {
  window.engine = createEngine(container, { cube: query.get('cube') !== '0' })
  publish(window.engine, window)
  const { commands } = window.engine
  const models = query.getAll('model')
  return new Promise(done => {
    const failures: string[] = []
    let left = models.length
    const ended = (): void => void (--left > 0 || done(failures))
    commands.OnModelLoaded = ended
    commands.OnModelFailed = (tag, error) => {
      failures.push(`${tag} ${error.message}`)
      ended()
    }
    if (!left) done(failures)
    for (const [n, address] of models.entries()) commands.AddModel(address, `tag${n}`)
  })
}

installGlobals(window)
window.loaded = open()
void window.loaded.then(failures => document.getElementById('failures')?.append(failures.join('\n')))
window.reopen = () => {
  window.engine.dispose()
  return open()
}
