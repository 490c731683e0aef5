/** Opens the models of a project in an element of the desktop client. */
import { getModelRecords } from '@/api/ModelViewer'
import { createScene, type Scene } from '../scene/scene'
import { type Client, inBrowser } from './client'
import { type Controller, createController } from './controller'
import { fromHost, session } from './library/host'

export * as Vue from 'vue'
export type { Client } from './client'
export type { Controller } from './controller'

interface ModelPage extends Partial<Client> {
  /** The element in which the models show. */
  view: HTMLElement
  /** The element for a drawing or other models beside them, which is hidden while it is empty. */
  place?: HTMLElement
  /** The IDs of the models. */
  models: readonly string[]
  /** By default the project that is open in the client. */
  project?: string
}

/** Other pages of the client read this property while they wait for the models: empty while these are loading, otherwise the error. */
const reportProblem = (modelProblem: string): unknown => Object.assign(window, { modelProblem })

/**
 * Opens models, and resolves to their scene and the controller when they have been loaded. The controller's state is reactive for the
 * `Vue` of this module. Pass functions of the client, such as `openPicture`, together with the elements.
 */
export async function openModels({ view, place, models, project = fromHost('ProjectID') ?? '', ...client }: ModelPage): Promise<{
  scene: Scene
  controller: Controller
}> {
  view.classList.add('desk-look')
  reportProblem('')
  try {
    const scene = createScene(view, { project, server: session.BaseUrl })
    const controller = createController(scene, { ...inBrowser(place ?? document.createElement('div')), ...client })
    await scene.open(await getModelRecords(project, models))
    await controller.start()
    return { scene, controller }
  } catch (error) {
    reportProblem((error as Error).message)
    throw error
  }
}
