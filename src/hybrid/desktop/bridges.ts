/** Access to the models and the drawing of the client from any of its pages. */
import type { AnyRecord } from '@/api/endpoint'
import { iframeList } from './library/browser'
import { fromHost } from './library/host'
import { createModelBridge } from './modelBridge'
import { drawingAddress } from './modelFrame'
import { createClientPane, type Pane } from './panes'

/** A link on a drawing. The first mark of a relation contains its name. */
export interface Mark {
  markerName?: string
  markerId?: string
  isEdit?: boolean
  Data: { position: { x: number } }
}
export type Relation = readonly [Mark, ...Mark[]]

/** The functions of a drawing's page. */
export interface DrawingPage {
  /** Returns the relation at the point that was clicked last. */
  GetCadRelation(): unknown
  getAllPoint(): unknown
  drawCircle(position: unknown, radius: number, colour: string): unknown
  setCameraPosition(target: unknown, position: unknown, zoom: number): unknown
  showAllRalation(relation: Relation): unknown
  /** The relations in the page's list, and whether the list is open. */
  relationData: Relation[]
  relationlistShow: boolean
}

/** Returns the functions of a drawing's page, or `undefined` if the page belongs to another server or shows models. */
function drawingOf(page: Window | undefined): DrawingPage | undefined {
  try {
    return page && 'showAllRalation' in page ? (page as unknown as DrawingPage) : undefined
  } catch {
    return
  }
}

/** Where to show a drawing: in place of the model, or beside it. */
const places = { model: 0, beside: 1 } as const
type Place = (typeof places)[keyof typeof places]

const [modelFrame, besideFrame] = iframeList

/**
 * Returns `Model` and `Drawing`, whose functions access the models and the drawing of the client from any of its pages. Both are in frames
 * of the client, or in windows if it has none.
 */
export function createBridges(
  projectID = fromHost('ProjectID') ?? '',
  main: Pane = createClientPane(modelFrame, '模型'),
  beside: Pane = createClientPane(besideFrame, '分屏')
) {
  const model = createModelBridge(projectID, main)
  const paneAt = (place: Place): Pane => (place === places.beside ? beside : main)
  const drawing = (): DrawingPage | undefined => drawingOf(beside.page())
  const { GetSelected: GetModelSelected, ...others } = createModelBridge(projectID, beside)

  const getCadPos = () => drawing()?.getAllPoint()

  const Drawing = {
    ...others,
    /** Returns the selected elements of the models beside. */
    GetModelSelected,
    /** Returns the relation at the point of the drawing that was clicked last. */
    GetSelected: () => drawing()?.GetCadRelation(),
    /** Returns the points that are marked on the drawing. */
    getCadPos,
    /** Draws a circle on the drawing. */
    DrawCircle: (...given: Parameters<DrawingPage['drawCircle']>) => drawing()?.drawCircle(...given),
    /** Moves the view of the drawing. */
    SetCameraPos: (...given: Parameters<DrawingPage['setCameraPosition']>) => drawing()?.setCameraPosition(...given),
    /** Links elements of the model to a record, not those of the models beside it. */
    LinkModel: model.LinkModel,

    /** Shows a relation on the drawing, and in its list. */
    ShowRelation(relation: Relation, place: Place = places.model): unknown {
      const page = drawingOf(paneAt(place).page())
      if (!page) return
      const [first, ...rest] = relation
      const { markerName = `circle${first.Data.position.x}`, markerId = '标记' } = first
      const named: Relation = [{ ...first, markerName, markerId, isEdit: false }, ...rest]
      const isListed = first.markerName && page.relationData.some(([other]) => other.markerName === markerName)
      if (!isListed) page.relationData.push(named)
      page.relationlistShow = true
      return page.showAllRalation(named)
    },

    /** Opens a drawing beside the models, or in their place. */
    OpenDrawingDiv: (record: AnyRecord, place: Place = places.model) => paneAt(place).open(drawingAddress(projectID, record))
  }
  return {
    /** Accesses the models in the client's frame. Without open models, its functions do nothing and return `undefined`. */
    Model: {
      ...model,
      /** Returns the points that are marked on the drawing beside the models. */
      getCadPos
    },
    /** Accesses the pane beside the models: other models by the functions of `Model`, or a drawing. */
    Drawing
  }
}
