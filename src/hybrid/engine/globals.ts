import { createEngine, type Engine } from './engine'

declare global {
  interface Window {
    /** Opens a viewer in the element with this ID, and closes the previous one. */
    EngineConfig(id: string, cube?: boolean): void
  }
}

/** Lets classic scripts control a viewer: `EngineConfig("viewer")` opens one and exposes its commands and values as globals. */
export function installGlobals(target: Window): void {
  let engine: Engine | undefined
  target.EngineConfig = (id, cube) => {
    const container = target.document.getElementById(id)
    if (!container) throw new Error(`EngineConfig: no element "${id}"`)
    engine?.dispose()
    engine = createEngine(container, { cube })
    publish(engine, target)
  }
}

/** Exposes the commands and values of a viewer as globals of the window until the viewer closes. */
export function publish(engine: Engine, target: Window): void {
  publishCommands(engine, target)
  publishState(engine, target)
}

/** Stores the functions on the window, where the engine looks them up. A script replaces a command by declaring a function of that name. */
function publishCommands({ commands, onDispose }: Engine, target: Window): void {
  for (const [name, built] of Object.entries(commands)) {
    if (!Reflect.has(target, name)) Reflect.set(target, name, built)
    Object.defineProperty(commands, name, {
      get: () => Reflect.get(target, name),
      set: replacement => Reflect.set(target, name, replacement)
    })
    onDispose(() => {
      if (Reflect.get(target, name) === built) Reflect.deleteProperty(target, name)
    })
  }
}

/** Exposes the viewer's values. Those that a script has set also apply to the next viewer of the window. */
function publishState({ state, onDispose }: Engine, target: Window): void {
  for (const name of Object.keys(state)) {
    let set: unknown = Reflect.get(target, name)
    if (set !== undefined) Reflect.set(state, name, set)
    Object.defineProperty(target, name, {
      configurable: true,
      get: () => Reflect.get(state, name),
      set(value) {
        set = value
        Reflect.set(state, name, value)
      }
    })
    onDispose(() => {
      Reflect.deleteProperty(target, name)
      if (set !== undefined) Reflect.set(target, name, set)
    })
  }
}
