/** The functions by which other pages of the desktop client access the models of this page. */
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
  const { project, commands, selection, filter, tree, camera, highlight, pins } = scene

  /** Adds a text label at a point, by default at the one that was clicked last. */
  const label = (caption: string, position = ''): void => pins.add({ position: position || selection.currentPos, caption })

  return {
    /** Returns the selected elements, with the current view and the point that was clicked last. */
    GetSelected: (): readonly SelectedElement[] => selection.getSelectedId(),
    /** Fetches the selected elements, each with its record on the server. */
    GetSelectedComponents: () =>
      Promise.all(
        selection.getSelectedId().map(async element => ({
          ...element,
          Component: await getComponent({ ProjectID: project, modelID: element.ModelID, glid: element.ID })
        }))
      ),
    /** Returns the selected elements as JSON text, as records store them. */
    GetSelectedJsonString: (): string => JSON.stringify(selection.getSelectedId()),
    /** Returns the elements that the tree shows. */
    GetFilteredComponent: tree.GetFilteredComponent,
    /** Returns the point that was clicked last, as "x,y,z" in millimetres. */
    currentPos: (): string => selection.currentPos,

    /** Turns the view to where the last of some elements was selected. */
    LookTo: camera.LookTo,
    /** Does the same as `LookTo`. */
    setViewAndPivot: camera.LookTo,
    /** Hides all elements but the given ones. */
    showComponent: scene.SetElementVisibleAll,
    /** Shows or hides all models. */
    SetAllModelVisible: scene.SetAllModelVisible,
    /** Makes all models translucent. */
    TransparencyAllComponent: scene.TransparencyAllComponent,
    /** Paints elements, by default red. */
    SetModelElementColor: highlight.SetModelElementColor,
    /** Marks elements and turns to them. Offers to open their models if necessary. */
    HighLight: (given: Given<SelectedElement>, colour?: string): Promise<void> => highLight(scene, given, colour),
    /** Hides all elements but the given ones. Offers to open their models if necessary. */
    DisplayOnlylink: (given: Given<SelectedElement>): Promise<void> => displayOnly(scene, given),

    /** Lets elements grow in a direction, as on the site. */
    Simulation: scene.GrowthSimulation,
    /** Pauses the growth of elements. */
    PauseSimulateAnimation: (): void => commands.PauseSimulateAnimation(),
    /** Continues the growth of elements. */
    ResumeSimulateAnimation: (): void => commands.ResumeSimulateAnimation(),
    /** Ends the growth of elements, and removes colours and measurements. */
    EndSimulation(): void {
      commands.ClearSimulateObjects()
      filter.reset()
      commands.StopMeasure()
    },

    ...createLinks(project, { GetSelected: selection.getSelectedId, GetFilteredComponent: tree.GetFilteredComponent }),

    /** Adds a text label at a point of the model. */
    AddHtmlMarker: (position: string, caption: string): void => label(caption, position),
    /** Adds a text label at a point, by default at the one that was clicked last. */
    AddHtmlMarker2: label,
    /** Does the same as `AddHtmlMarker2`. */
    AddHtmlMarkerMessage: label,
    /** Does the same as `AddHtmlMarker2`. */
    AddHtmlMarkerMessage2: label,
    /** Adds the pin of a record. A click turns to where the record was made. */
    AddHtmlMarkerIcon(position: string, record: AnyRecord, turn = 0): void {
      // The client's pages have often parsed the linked elements already.
      const [first] = listOf((record.Component ?? record.RelationComponent) as Given<SelectedElement>)
      pins.add({
        position: position || selection.currentPos,
        caption: captionOf(record),
        colour: pinColour(turn),
        tap: () => camera.LookTo(first ?? [])
      })
    },
    /** Removes all pins and texts. */
    RemoveMarker: pins.RemoveAllMarker
  }
}
