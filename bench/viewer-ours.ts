import type { Engine } from '../src/hybrid/engine/engine'

declare global {
  interface Window {
    engine: Engine
  }
}

/** Steps of the benchmark in the viewer's test page. */
const { engine } = window
const { commands, renderer } = engine
const gl = renderer.getContext()
const finish = (): void => gl.readPixels(0, 0, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, new Uint8Array(4))

const scriptTime = (run: () => void): number => {
  const start = performance.now()
  run()
  return performance.now() - start
}

const ours = {
  /** Loads a model after the previous one was disposed of. Doesn't render, because frames are measured separately. */
  async load(address: string) {
    commands.RemoveModel('tag0')
    finish()
    const draw = gl.drawElements
    gl.drawElements = () => {}
    await new Promise<void>((done, fail) => {
      Object.assign(window, { OnModelLoaded: () => done(), OnModelFailed: (_: string, error: Error) => fail(error) })
      commands.AddModel(address, 'tag0')
    })
    engine.frame.renderNow()
    finish()
    gl.drawElements = draw
  },

  view: () => ({ matrix: engine.camera.matrixWorld.toArray(), projection: engine.camera.projectionMatrix.toArray() }),

  draw() {
    engine.frame.renderNow()
    finish()
  },

  pick: () => commands.GetIdByMouse({ x: 0, y: 0 }),

  /** Returns the script times for colouring elements, hiding them, excluding them, and showing all again. */
  change: (keys: string): number[] => [
    scriptTime(() => commands.SetElementColor(keys, 255, 0, 0)),
    scriptTime(() => commands.SetElementVisible(keys, false)),
    scriptTime(() => commands.FilterElements(keys)),
    scriptTime(() => {
      commands.FilterElements('')
      commands.ResetAllElement()
    })
  ]
}

export type Ours = typeof ours
Object.assign(window, { ours })
