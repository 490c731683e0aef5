/** A viewer with the models of a project, and all functions for them. */
import { createEngine } from '../engine/engine'
import { createCamera } from './camera'
import { createClashes } from './clashes'
import { createFilter } from './filter'
import { createGrids } from './grids'
import { createGrowth } from './growth'
import { createHighlight } from './highlight'
import { listenToKeyboard } from './keyboard'
import { createModels, type ModelRecord } from './models'
import { createPins } from './pins'
import { createPlacement } from './placement'
import { createSelection } from './selection'
import { createTour } from './tour'
import { createTree } from './tree'
import { createVisibility } from './visibility'

export type Scene = ReturnType<typeof createScene>

interface Place {
  /** ID of the project */
  project: string
  /** URL of the server with the model packages */
  server: string
  /** Whether elements can't be selected. */
  isFixed?: boolean
}

export function createScene(container: HTMLElement, { project, server, isFixed = false }: Place) {
  const engine = createEngine(container)
  const { commands } = engine
  const camera = createCamera(engine)
  const models = createModels(engine, `${server}/Quenra/ExporterTools/output`)
  const filter = createFilter(engine)
  const selection = createSelection(engine, models, filter, camera)
  const highlight = createHighlight(engine, models, filter, camera, selection)
  const tree = createTree(models, filter, selection)
  const pins = createPins(engine, models, camera)
  const clashes = createClashes(engine, models, filter, camera, selection, pins)

  commands.SetCubeWindow(12, 50, 100)
  commands.OnClickPosition = point => selection.OnClickPosition(point)
  if (!isFixed) {
    listenToKeyboard(engine, selection)
    commands.OnElementSelected = keys => {
      if (clashes.isCollisionTuding.value) clashes.collisionElementSelected(keys)
      else selection.OnElementSelected(keys)
    }
    commands.OnClickBlank = () => {
      if (clashes.isCollisionTuding.value) clashes.resetCollisionElement()
      else if (selection.isAdding) return
      else filter.reset()
      selection.clear()
    }
  }

  return {
    engine,
    commands,
    project,
    camera,
    models,
    filter,
    selection,
    highlight,
    tree,
    pins,
    clashes,
    ...createPlacement(engine, selection, camera),
    ...createGrowth(engine, models),
    ...createVisibility(engine, models, filter),
    grids: createGrids(engine, models),
    tour: createTour(engine, selection, server),

    /** Opens further models, and resets the camera to show all of them. */
    async open(records: readonly ModelRecord[]): Promise<void> {
      await models.open(records)
      if (engine.signal.aborted) return
      pins.SetWireFrame(pins.wireframe.value)
      camera.initCameraData()
      highlight.showWaiting()
    },

    /** Closes a model, deselects its elements, and resets the camera to show the other models. */
    remove(ID: string): void {
      if (!models.slotOf(ID)) return
      models.remove(ID)
      selection.ids.value = selection.ids.value.filter(({ ModelID }) => ModelID !== ID)
      camera.initCameraData()
    },

    /** Resets the scene to its state after the models were loaded. */
    Refresh(): void {
      commands.StopClip()
      filter.reset()
      commands.StopMeasure()
      commands.Blow(0)
      camera.initCameraData()
      pins.RemoveAllMarker()
      tree.renew()
    }
  }
}
