/** Models and drawings of a project, and the viewers that show them. */
import { getProjectCadDrawing, getProjectDrawingFile } from '@/api/Drawing'
import { getProjectModel } from '@/api/Model'
import { $tip } from '@/common/tip'
import { openPage } from '@/runtime/stack'
import type { Sheet, ViewerKind } from '@/shapes/drawings/viewerList'

interface Drawing extends Sheet {
  CadFileName?: string
  IsArchive?: boolean
}

/** The server's own page draws it. The page with the web view adds the server's address and the session. */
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

/** The app's own viewer, and the server's copy of it. */
const viewers = {
  app: ['/pages/Webview/TKBIMModel', '/hybrid/html/DrawingModel/TKBIMModel.html'],
  server: ['/pages/Webview/CustomKanBan', '/DOZuziz/view/DrawingModel/TKBIMModel.html']
} as const
/** Shows one model, or several whose IDs have commas between them. */
export function openModels(Name: string, projectID: string, ids: string, viewer: keyof typeof viewers = 'app'): void {
  const [page, Url] = viewers[viewer]
  openPage(page, { title: '模型管理', Name, Url, projectID, ids })
}
const openedIn =
  (viewer: keyof typeof viewers): ViewerKind<Model>['opens'] =>
  ({ ID, Name, IsCompleted }, { project }) =>
    IsCompleted ? openModels(Name, project, ID, viewer) : $tip.toast('模型尚未完成轻量化转换')

export const ownModels: ViewerKind<Model> = {
  ...models,
  order: 'CreatedTime asc',
  size: ({ IsFailed, Length, LightSize }) => (IsFailed ? Length : LightSize),
  state({ IsCompleted, IsFailed }) {
    if (IsFailed) return ['轻量化失败', 's4']
    return IsCompleted ? ['轻量化成功', 's3'] : ['轻量化中', 's2']
  },
  opens: openedIn('app')
}
export const serverModels: ViewerKind<Model> = {
  ...models,
  state: ({ IsCompleted }) => (IsCompleted ? ['轻量化完成', 's3'] : ['轻量化中', 's2']),
  opens: openedIn('server')
}
