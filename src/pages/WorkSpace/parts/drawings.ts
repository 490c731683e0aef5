/** Models and drawings of a project, and the viewers that show them. */
import { getProjectCadDrawing, getProjectDrawingFile } from '@/api/Drawing'
import { getProjectModel } from '@/api/Model'
import { type ElementName, writeElements } from '@/common/elements'
import { $tip } from '@/common/tip'
import packageWorker from '@/hybrid/engine/package.worker?worker&url'
import { openPage } from '@/runtime/stack'
import type { Sheet, ViewerKind } from '@/shapes/drawings/viewerList'

interface Drawing extends Sheet {
  CadFileName?: string
  IsArchive?: boolean
}

/** The drawing opens in a page of the server. The web view adds the server's URL and the session. */
export const drawings: ViewerKind<Drawing> = {
  title: '图纸管理',
  tag: '图纸',
  classes: 1,
  classField: 'ProjectCadDrawingClass',
  load: query => getProjectCadDrawing(query),
  state: ({ IsArchive }) => (IsArchive ? ['已归档', 's3'] : ['未归档', 's2']),
  opens: ({ ID, Name, CadFileName }, { project: projectID }) =>
    openPage('/pages/Webview/CustomKanBan', {
      title: '图纸管理',
      Name,
      Url: '/DOZuziz/view/DrawingModel/CadRead.html',
      projectID,
      ID,
      CadName: Name,
      CadFileName,
      editbackground: 'y',
      isLogin: false
    })
}
export const changedDrawings: ViewerKind<Drawing> = {
  ...drawings,
  title: '图纸变更管理',
  classes: 2,
  classField: 'ProjectDrawingFileClass',
  load: query => getProjectDrawingFile(query)
}

interface Model extends Sheet {
  /** The size of the version for phones. */
  LightSize?: number
  IsCompleted?: boolean
  IsFailed?: boolean
  IsDefaultLoad?: boolean
}

const models: Omit<ViewerKind<Model>, 'state' | 'opens'> = {
  title: '模型管理',
  tag: '模型',
  classes: 0,
  classField: 'ProjectModelClass',
  load: query => getProjectModel(query),
  mark: ({ IsDefaultLoad }) => IsDefaultLoad && '默认'
}

/** The app's own viewer, the server's copy of it, and the viewer that shows the state of construction on a day. */
const viewers = {
  app: ['/pages/Webview/TKBIMModel', '模型管理', '/hybrid/html/DrawingModel/TKBIMModel.html'],
  server: ['/pages/Webview/CustomKanBan', '模型管理', '/DOZuziz/view/DrawingModel/TKBIMModel.html'],
  days: ['/pages/Webview/TKBIMModel', '看板模型', '/hybrid/html/DrawingModel/ConfigCenterModel.html']
} as const
/** An element or a whole model to open. */
type Shown = Pick<ElementName, 'ModelID'> & Partial<ElementName>
/** Opens a viewer with the models of all `shown`. The app's own selects the elements among them and brings them into view. */
export function openModels(Name: string, projectID: string, shown: readonly Shown[], viewer: keyof typeof viewers = 'app'): void {
  const [page, title, Url] = viewers[viewer]
  const ids = [...new Set(shown.map(({ ModelID }) => ModelID))].join()
  const elements = writeElements(shown.flatMap(({ ModelID, ID }) => (ID ? { ModelID, ID } : [])))
  openPage(page, { title, Name, Url, projectID, ids, ...(elements && { elements }) })
}
const openedIn =
  (viewer: keyof typeof viewers): ViewerKind<Model>['opens'] =>
  ({ ID, Name, IsCompleted }, { project }) =>
    IsCompleted ? openModels(Name, project, [{ ModelID: ID }], viewer) : $tip.toast('模型尚未完成轻量化转换')

/** Returns the state of the conversion for phones. The lists have different words for success. */
const conversion =
  (done: string): ViewerKind<Model>['state'] =>
  ({ IsCompleted, IsFailed }) => {
    if (IsFailed) return ['轻量化失败', 's4']
    return IsCompleted ? [done, 's3'] : ['轻量化中', 's2']
  }

export const ownModels: ViewerKind<Model> = {
  ...models,
  order: 'CreatedTime asc',
  size: ({ IsFailed, Length, LightSize }) => (IsFailed ? Length : LightSize),
  state: conversion('轻量化成功'),
  opens: openedIn('app'),
  viewer: ['/hybrid/model.html', packageWorker]
}
export const serverModels: ViewerKind<Model> = {
  ...models,
  state: conversion('轻量化完成'),
  opens: openedIn('server')
}
