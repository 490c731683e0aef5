/**
 * The viewer's commands and callbacks, by the names that pages and their scripts use. Every module declares its own:
 *
 *   declare module './commands' {
 *     interface Commands {
 *       AddModel(url: string, tag: string, camera?: boolean): void
 *     }
 *   }
 *
 * A page may replace any of them (`engine.commands.FlyTo = …`). The engine also calls them through this object, and so uses the
 * replacement.
 */
export interface Commands {
  /** A package has been loaded; the page may load the next one. */
  OnModelLoaded(tag: string): void
  /** A package has failed to load and was removed; the page may load the next one. */
  OnModelFailed(tag: string, error: Error): void
  /** The page has removed a package before it was loaded; the page may load the next one. */
  OnModelCancelled(tag: string): void
  /** The loading progress of a package, from 0 to 1. */
  OnLoadModelProcess(share: number, tag: string): void
  /** The keys of the selected elements, joined by "#"; empty if a selection rectangle contains none. */
  OnElementSelected(keys: string): void
  /** The clicked point on the model, as "x,y,z" in millimetres. */
  OnClickPosition(point: string): void
  OnClickBlank(): void
  OnMarkerClick(name: string): void
  OnGridIntersectionClick(name: string): void
  OnMeasureResult(result: string): void
  /** The progress of a simulation, from 0 to 1; also 0 when the simulation is removed. */
  OnSimulateProcess(share: number): void
}

/** Values that pages read and write while the viewer is open. The modules that own them declare them. */
// biome-ignore lint/suspicious/noEmptyInterface: modules add their values to it
export interface State {}

const ignore = (): void => {}

/** Adds the properties of a module to a table. Keeps getters and setters, unlike `Object.assign`. */
export const extend = <Table extends object>(table: Table, part: Partial<Table>): Table =>
  Object.defineProperties(table, Object.getOwnPropertyDescriptors(part))

/** Creates the commands of a new viewer. Callbacks do nothing until a page replaces them. */
export const createCommands = (): Commands =>
  extend({} as Commands, {
    OnModelLoaded: ignore,
    OnModelFailed: ignore,
    OnModelCancelled: ignore,
    OnLoadModelProcess: ignore,
    OnElementSelected: ignore,
    OnClickPosition: ignore,
    OnClickBlank: ignore,
    OnMarkerClick: ignore,
    OnGridIntersectionClick: ignore,
    OnMeasureResult: ignore,
    OnSimulateProcess: ignore
  })

/** Exposes properties of other objects as values of the viewer. */
export function link(state: State, places: { [Name in keyof State]?: readonly [owner: object, key: string] }): void {
  for (const [name, [owner, key]] of Object.entries(places)) {
    Object.defineProperty(state, name, {
      enumerable: true,
      configurable: true,
      get: () => Reflect.get(owner, key),
      set: value => Reflect.set(owner, key, value)
    })
  }
}
