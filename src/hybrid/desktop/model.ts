/** What other pages of the desktop client can do with the models of this one, by the names that they know. */
import type { AnyRecord } from '@/api/endpoint'
import { linkElements } from '@/api/ModelDesk'
import { getComponent } from '@/api/ModelViewer'
import { parseList } from '@/entities/json'
import { showMessage } from '@/runtime/dialogs'
import { type ElementName, type Given, listOf, type SelectedElement } from '../scene/elements'
import { pinColour } from '../scene/pins'
import type { Scene } from '../scene/scene'
import { displayOnly, highLight } from './highLight'

/** Which elements a record is linked to: those that are chosen, or those that the tree leaves in sight; alone, or beside the others. */
export const links = { selected: 0, addSelected: 1, filtered: 2, addFiltered: 3, none: 4 } as const
type LinkType = (typeof links)[keyof typeof links]

interface LinkOptions {
  /** The field that names the elements. */
  field?: 'RelationComponent' | 'RelationModel'
  NavToken?: string
}

export type Model = ReturnType<typeof createModel>

export function createModel(scene: Scene) {
  const { project, commands, selection, tree, camera, highlight, pins } = scene

  const model = {
    /** What is chosen, with the view and the point that hold now. */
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

    /** Says on the server which elements a record is about. Answers these, or nothing when it couldn't. */
    async LinkModel(
      type: LinkType,
      record: Partial<AnyRecord>,
      list: string,
      { field = 'RelationComponent', NavToken = '' }: LinkOptions = {}
    ): Promise<readonly ElementName[] | undefined> {
      if (!record.ID) return void showMessage({ text: '请选择要关联模型的选项！', icon: 'error' })
      const isFiltered = type === links.filtered || type === links.addFiltered
      const isAdded = type === links.addSelected || type === links.addFiltered
      const chosen = type === links.none ? [] : isFiltered ? tree.GetFilteredComponent() : selection.getSelectedId()
      if (!chosen.length && type !== links.none) return void showMessage({ text: '请选择模型构件！', icon: 'error' })
      const elements = [...chosen, ...(isAdded ? parseList<SelectedElement>(record[field]) : [])]
      await linkElements({ [field]: JSON.stringify(elements), NavToken }, { ProjectID: project, list, ID: record.ID })
      showMessage({ text: type === links.none ? '构件已取消关联！' : '构件已关联！', icon: 'success' })
      return elements
    },
    /** The elements as they were before a change. */
    LinkBeforeModel: (type: LinkType, record: Partial<AnyRecord>, list: string, options?: LinkOptions) =>
      model.LinkModel(type, record, list, { ...options, field: 'RelationModel' }),

    /** Puts a pin with a text over a point, or where the model was tapped last. */
    AddHtmlMarkerMessage: (caption: string, position = selection.currentPos, turn = 0, tap?: () => void): void =>
      pins.add({ position, caption, colour: pinColour(turn), tap }),
    /** Puts up the pin of a record. A tap turns to where it was made. */
    AddHtmlMarkerIcon(position: string, record: AnyRecord, turn = 0): void {
      const elements = listOf(record.RelationComponent as Given<SelectedElement>)
      model.AddHtmlMarkerMessage(String(record.Title || record.Name || ''), position || undefined, turn, () => camera.LookTo(elements))
    },
    RemoveMarker: pins.RemoveAllMarker
  }
  return model
}
