/** From other pages of the client to the one that shows models, by the names that it has for what can be done with them. */
import { type Given, listOf, type SelectedElement } from '../scene/elements'
import { askToOpen } from './highLight'
import { createLinks } from './links'
import type { Model } from './model'
import { modelAddress, modelIn, modelOf } from './modelFrame'

/** A place in the client for one page at a time. */
export interface Pane {
  page(): Window | undefined
  /** Shows another page there. */
  open(url: string): Window | undefined | Promise<Window | undefined>
}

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
/** Nothing happens, and nothing is answered, while no models are open there. */
type Remote = { [Name in Shared]: (...given: Parameters<Model[Name]>) => ReturnType<Model[Name]> | undefined }

export function createModelBridge(projectID: string, pane: Pane) {
  const model = (): Model | undefined => modelOf(pane.page())
  const call =
    (name: Shared) =>
    (...given: unknown[]): unknown =>
      (model()?.[name] as ((...given: unknown[]) => unknown) | undefined)?.(...given)
  const remote = Object.fromEntries(shared.map(name => [name, call(name)])) as unknown as Remote

  /** Offers to open the models of some elements where none are. Missing ones beside others are a matter of their page. */
  async function opened(elements: readonly SelectedElement[], isAlone: boolean): Promise<Model | undefined> {
    const open = model()
    if (open || !elements.length || !(await askToOpen(isAlone))) return open
    const page = await pane.open(modelAddress(projectID, elements))
    return page && modelIn(page)
  }

  return {
    ...remote,
    ...createLinks(projectID, remote),
    async HighLight(given: Given<SelectedElement>, colour?: string): Promise<void> {
      const elements = listOf(given)
      await (await opened(elements, false))?.HighLight(elements, colour)
    },
    async DisplayOnlylink(given: Given<SelectedElement>): Promise<void> {
      const elements = listOf(given)
      await (await opened(elements, true))?.DisplayOnlylink(elements)
    }
  }
}
