/** Forwards the functions of `Model` from other pages of the client to the page with the models. */
import { showError } from '@/runtime/dialogs'
import { type Given, listOf, type SelectedElement } from '../scene/elements'
import { askToOpen } from './highLight'
import { createLinks } from './links'
import type { Model } from './model'
import { isLoading, modelAddress, modelIn, modelOf } from './modelFrame'
import type { Pane } from './panes'

const shared = [
  'GetSelected',
  'GetSelectedComponents',
  'GetSelectedJsonString',
  'GetFilteredComponent',
  'currentPos',
  'LookTo',
  'setViewAndPivot',
  'showComponent',
  'SetAllModelVisible',
  'TransparencyAllComponent',
  'SetModelElementColor',
  'Simulation',
  'PauseSimulateAnimation',
  'ResumeSimulateAnimation',
  'EndSimulation',
  'AddHtmlMarker',
  'AddHtmlMarker2',
  'AddHtmlMarkerMessage',
  'AddHtmlMarkerMessage2',
  'AddHtmlMarkerIcon',
  'RemoveMarker'
] as const satisfies (keyof Model)[]
type Shared = (typeof shared)[number]
/** Without open models, these functions do nothing, return `undefined` and log a warning to the console. */
type Remote = { [Name in keyof Pick<Model, Shared>]: (...given: Parameters<Model[Name]>) => ReturnType<Model[Name]> | undefined }

export function createModelBridge(projectID: string, pane: Pane) {
  const model = (): Model | undefined => modelOf(pane.page())
  const call =
    (name: Shared) =>
    (...given: unknown[]): unknown => {
      const open = model()
      if (!open) console.warn(`Model.${name}: no models are open.`)
      return (open?.[name] as ((...given: unknown[]) => unknown) | undefined)?.(...given)
    }
  const remote = Object.fromEntries(shared.map(name => [name, call(name)])) as unknown as Remote

  /**
   * Offers to open the models of some elements if no models are open. If others are open, their page handles missing models. Tells the user
   * if the models can't be opened.
   */
  async function opened(elements: readonly SelectedElement[], isAlone: boolean): Promise<Model | undefined> {
    const open = model()
    if (open || !elements.length) return open
    const page = pane.page()
    try {
      if (isLoading(page)) return await modelIn(page)
      if (await askToOpen(isAlone)) return await modelIn(await pane.open(modelAddress(projectID, elements)))
    } catch (error) {
      console.error(error)
      showError((error as Error).message)
    }
  }

  return {
    ...remote,
    ...createLinks(projectID, remote),
    /** Marks elements, and resolves to whether their models are open. */
    async HighLight(given: Given<SelectedElement>, colour?: string): Promise<boolean> {
      const elements = listOf(given)
      const models = await opened(elements, false)
      await models?.HighLight(elements, colour)
      return !!models
    },
    /** Hides all elements but the given ones, and resolves to whether their models are open. */
    async DisplayOnlylink(given: Given<SelectedElement>): Promise<boolean> {
      const elements = listOf(given)
      const models = await opened(elements, true)
      await models?.DisplayOnlylink(elements)
      return !!models
    }
  }
}
