/** The functions by which other pages of the desktop client reach the models of this one. */
import type { AnyRecord } from '@/api/endpoint'
import { getComponent } from '@/api/ModelViewer'
import { captionOf } from '../panels/lines'
import { type Given, listOf, type SelectedElement } from '../scene/elements'
import { pinColour } from '../scene/pins'
import type { Scene } from '../scene/scene'
import { displayOnly, highLight } from './highLight'
import { createLinks } from './links'

export type Model = ReturnType<typeof createModel>

export function createModel(scene: Scene) {
  const { project, commands, selection, tree, camera, highlight, pins } = scene

  /** Puts a text over a point, or where the model was tapped last. */
  const label = (caption: string, position = ''): void => pins.add({ position: position || selection.currentPos, caption })

  return {
    /** The chosen elements, with the current view and point. */
    GetSelected: (): readonly SelectedElement[] => selection.getSelectedId(),
    /** The same, each with what the server knows of it. */
    GetSelectedComponents: () =>
      Promise.all(
        selection.getSelectedId().map(async element => ({
          ...element,
          Component: await getComponent({ ProjectID: project, modelID: element.ModelID, glid: element.ID })
        }))
      ),
    GetSelectedJsonString: (): string => JSON.stringify(selection.getSelectedId()),
    GetFilteredComponent: tree.GetFilteredComponent,
    currentPos: (): string => selection.currentPos,

    LookTo: camera.LookTo,
    setViewAndPivot: camera.LookTo,
    showComponent: scene.SetElementVisibleAll,
    SetAllModelVisible: scene.SetAllModelVisible,
    TransparencyAllComponent: scene.TransparencyAllComponent,
    SetModelElementColor: highlight.SetModelElementColor,
    HighLight: (given: Given<SelectedElement>, colour?: string): Promise<void> => highLight(scene, given, colour),
    DisplayOnlylink: (given: Given<SelectedElement>): Promise<void> => displayOnly(scene, given),

    Simulation: scene.GrowthSimulation,
    PauseSimulateAnimation: (): void => commands.PauseSimulateAnimation(),
    ResumeSimulateAnimation: (): void => commands.ResumeSimulateAnimation(),
    EndSimulation(): void {
      commands.ClearSimulateObjects()
      commands.ResetAllElement()
      commands.StopMeasure()
    },

    ...createLinks(project, { GetSelected: selection.getSelectedId, GetFilteredComponent: tree.GetFilteredComponent }),

    AddHtmlMarker: (position: string, caption: string): void => label(caption, position),
    AddHtmlMarker2: label,
    AddHtmlMarkerMessage: label,
    AddHtmlMarkerMessage2: label,
    /** Puts up the pin of a record. A tap turns to where it was made. */
    AddHtmlMarkerIcon(position: string, record: AnyRecord, turn = 0): void {
      const elements = listOf(record.RelationComponent as Given<SelectedElement>)
      const tap = (): void => camera.LookTo(elements)
      pins.add({
        position: position || selection.currentPos,
        caption: captionOf(record),
        colour: pinColour(turn),
        tap
      })
    },
    RemoveMarker: pins.RemoveAllMarker
  }
}
