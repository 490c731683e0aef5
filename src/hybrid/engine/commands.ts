/**
 * What a viewer can do, each operation under the name by which pages and their scripts call it. Every module adds its own:
 *
 *   declare module './commands' {
 *     interface Commands {
 *       AddModel(url: string, tag: string, camera?: boolean): void
 *     }
 *   }
 *
 * A page may put a function of its own in place of any of them (`engine.commands.FlyTo = …`). The engine itself calls
 * through this table, so its own calls land there too.
 */
export interface Commands {
  /** One package is complete; the page may start the next. */
  OnModelLoaded(tag: string): void
  /** A package could not be loaded and has been taken out again; the page may start the next. */
  OnModelFailed(tag: string, error: Error): void
  /** A package was removed before it was complete, as the page has asked; the page may start the next. */
  OnModelCancelled(tag: string): void
  /** Share of a package that is built, 0 to 1. */
  OnLoadModelProcess(share: number, tag: string): void
  /** Element keys, joined by "#"; empty when a rectangle held none. */
  OnElementSelected(keys: string): void
  /** The point that was hit, "x,y,z" in millimetres. */
  OnClickPosition(point: string): void
  OnClickBlank(): void
  OnMarkerClick(name: string): void
  OnGridIntersectionClick(name: string): void
  OnMeasureResult(result: string): void
  /** How far a simulation is, 0 to 1; 0 also when it is taken away. */
  OnSimulateProcess(share: number): void
}

/** Values that pages read and write while the viewer runs, declared by the module that keeps them. */
// biome-ignore lint/suspicious/noEmptyInterface: modules add their values to it
export interface State {}

const ignore = (): void => {}

/** Adds a module's part to a table. Getters and setters stay what they are. */
export const extend = <Table extends object>(table: Table, part: Partial<Table>): Table =>
  Object.defineProperties(table, Object.getOwnPropertyDescriptors(part))

/** The table of a new viewer: reports go nowhere until a page takes them. */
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

/** Publishes properties of other objects as values of the viewer. */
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
