import { type PerspectiveCamera, Raycaster } from 'three'
import { installAppearance } from './appearance'
import { keepFigureInSight } from './body'
import { installCameras } from './cameras'
import { installClicks } from './clicks'
import { type Commands, createCommands, type State } from './commands'
import { installCube } from './cube'
import { installExplode } from './explode'
import { createFrame, type Frame } from './frame'
import { installGravity } from './gravity'
import { installInput } from './input'
import { installKeyboard } from './keyboard'
import { installLoader } from './loader'
import { installMaths } from './maths'
import { createReaders, type Reader } from './package-reader'
import { createPicker, type Picker } from './picker'
import { installPicker } from './picker-commands'
import { installPictures } from './pictures'
import { installPlacing } from './placing'
import { Registry } from './registry'
import { installRegistry } from './registry-state'
import { installRender, renderAfterMove } from './render'
import { createRig, type Rig } from './rig'
import { createTimeline, type Timeline } from './timeline'
import { installClash } from './tools/clash'
import { installDrawings } from './tools/drawings'
import { installGrids } from './tools/grids'
import { installMarkers } from './tools/markers'
import { installMeasure } from './tools/measure'
import { installRectangle } from './tools/rectangle'
import { installSection } from './tools/section'
import { installSimulation } from './tools/simulation'
import { installSnap } from './tools/snap'
import { createViewer, draw, installViewer, type Viewer } from './viewer'
import { installViews } from './views'
import { createWalker, installWalker, type Walker } from './walker'

/**
 * An open viewer. It owns everything that its modules create, so closing it leaves nothing behind. World coordinates are in millimetres
 * with z up, and angles in radians. `root` never moves, so the coordinates of its children are world coordinates.
 */
export interface Engine extends Viewer {
  /** Commands and callbacks, by the names that pages use. */
  readonly commands: Commands
  readonly state: State
  /** The cameras, and the bounding box of everything that is loaded. */
  readonly rig: Rig
  /** The loaded packages and their elements. */
  readonly models: Registry
  readonly picker: Picker
  /** Creates a reader for the files of packages. The signal cancels it. */
  readonly reader: (stopped: AbortSignal) => Reader
  /** The active camera, for rendering and picking. */
  camera: PerspectiveCamera
  readonly raycaster: Raycaster
  readonly frame: Frame
  readonly timeline: Timeline
  readonly walker: Walker
  /** Aborted when the viewer closes. Pass it to event listeners and requests. */
  readonly signal: AbortSignal
  onDispose(undo: () => void): void
  dispose(): void
}

export interface EngineOptions {
  /** Whether to show the cube in the corner, which shows and sets the direction of view. */
  cube?: boolean
}

/** Each module adds its commands, values and listeners to a new viewer, in this order. */
const modules: ((engine: Engine, options: EngineOptions) => void)[] = [
  installViewer,
  installRender,
  installPictures,
  installCameras,
  installViews,
  installWalker,
  installGravity,
  installInput,
  installKeyboard,
  installCube,
  installMaths,
  installRegistry,
  installLoader,
  installPicker,
  installPlacing,
  installAppearance,
  installExplode,
  installSection,
  installRectangle,
  installClicks,
  installDrawings,
  installSnap,
  installMeasure,
  installMarkers,
  installGrids,
  installSimulation,
  installClash
]

export function createEngine(container: HTMLElement, options: EngineOptions = {}): Engine {
  const closing = new AbortController()
  const { signal } = closing
  const onDispose = (undo: () => void): void => signal.addEventListener('abort', undo)

  const reader = createReaders(signal)
  const viewer = createViewer(container)
  const rig = createRig()
  const models = new Registry(viewer.root)
  const frame = createFrame(() => {
    keepFigureInSight(engine)
    draw(engine)
  }, signal)
  const timeline = createTimeline(() => frame.run(timeline.advance))

  const engine: Engine = {
    ...viewer,
    reader,
    commands: createCommands(),
    state: {} as State,
    rig,
    models,
    picker: createPicker(viewer, models, () => engine.camera),
    camera: rig.orbit,
    raycaster: new Raycaster(),
    frame,
    timeline,
    walker: createWalker(frame, () => renderAfterMove(engine)),
    signal,
    onDispose,
    dispose: () => closing.abort()
  }
  for (const install of modules) install(engine, options)
  return engine
}
