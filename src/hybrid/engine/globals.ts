import { createEngine, type Engine } from './engine'

declare global {
  interface Window {
    /** Opens the viewer in the element with this id; one that is open already closes first. */
    EngineConfig(id: string, cube?: boolean): void
  }
}

/** Lets classic scripts drive a viewer: `EngineConfig("viewer")` opens one, and all its commands and values become globals. */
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

/** Makes the commands and values of a viewer globals of the window, for as long as it is open. */
export function publish(engine: Engine, target: Window): void {
  publishCommands(engine, target)
  publishState(engine, target)
}

/** The window holds the functions and the engine calls what it finds there, so a script replaces one by declaring its own. */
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

/** Settings of a script also hold for the next viewer of the window. */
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
