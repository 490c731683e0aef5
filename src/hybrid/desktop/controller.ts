/**
 * The controller of the desktop's model page: its state and functions, without a user interface. A template of the client binds to it.
 * `client` has the functions that the client provides.
 */
import { computed, effectScope, reactive, ref, toRefs, watch } from 'vue'
import { projectInfo } from '@/api/menu'
import { pageAddress } from '@/runtime/address'
import { showConfirm } from '@/runtime/dialogs'
import { colorRgb } from '../scene/elements'
import type { Scene } from '../scene/scene'
import { createModelChange } from './adjustment'
import { createBridges } from './bridges'
import type { Client } from './client'
import { createComponentPanel } from './componentPanel'
import { createMenuTree } from './menuTree'
import { createModel } from './model'
import type { Pane } from './panes'
import { createPinPanels } from './pins/panels'
import { createLoadingProgress, createSimulationProgress } from './progress'
import { createQrCode } from './qrCode'
import { createSavedViews } from './savedViews'
import { createSetting } from './setting'
import { createTools } from './tools'

/** The pane of this page. */
const ownPane: Pane = {
  page: () => window,
  open: url => void location.assign(url)
}

function build(scene: Scene, client: Client) {
  const { project, commands, models } = scene
  const modules = ref<ReadonlySet<string>>(new Set())
  /** Whether the user's menus contain a module. The server also checks the user's rights. */
  const HasQzModuleKey = (key: string): boolean => modules.value.has(key)

  const setting = createSetting(scene)
  const tools = createTools(scene)
  const ModelChange = createModelChange(scene)
  const CameraSetting = createSavedViews(scene)
  const Component = createComponentPanel(scene)
  const TuDing = createPinPanels(scene, client, HasQzModuleKey)
  const menuTree = createMenuTree(scene, tools.mobileRefresh)
  const Model = createModel(scene)
  const isShowTree = ref(false)
  const isBoard = ref(false)

  async function loadModules(): Promise<void> {
    const { navList, workList } = await projectInfo({ type: 0, projectID: project })
    modules.value = new Set([...navList, ...workList].map(({ ModuleKey }) => ModuleKey))
  }

  let isStarted = false
  // Further models may be opened later.
  watch(
    () => models.list.value.map(({ tag }) => tag).join(),
    () => isStarted && void menuTree.Get()
  )

  return reactive({
    modelList: models.list,
    /** Progress of the models that are being loaded. */
    modelnamestip: createLoadingProgress(scene),
    /** Progress of the growth of elements. */
    simulationProgressData: createSimulationProgress(scene),
    /** Settings of the view. */
    setting,
    ...toRefs(tools),
    /** The whole view. */
    Scene: {
      /** Sets the background to any colour. */
      SetBackColor(hex: string): void {
        // Deselect the preset colour, so that it can be selected again.
        Object.assign(setting, { isSetBackImage: false, backColour: '' })
        commands.SetBackColor(...colorRgb(hex))
      },
      /** Removes all models, after a question. */
      async removeLoadingModel(): Promise<void> {
        if (!(await showConfirm({ caption: '提示', title: '确定清空模型？', confirmText: '清空' }))) return
        for (const { ID } of models.list.value) scene.remove(ID)
        tools.mobileRefresh()
      }
    },

    /** Whether the user's menus contain a module. */
    HasQzModuleKey,
    /** Adjustments: other colours, opacities and places of elements, which are saved for everybody. */
    ModelChange,
    /** Saved views. */
    CameraSetting,
    /** The properties of the selected element, and the records linked to it. */
    Component,
    /** Records that are pinned to the model (图钉), a panel for each kind. Those of business records have the functions of `QS`. */
    TuDing,
    /** The directory tree, and sets of elements. */
    menuTree,
    /** QR codes of elements. */
    QrCode: createQrCode(scene, client),
    /** Functions for the other pages of the client. */
    Model,
    /** The pane beside the model, with a drawing or other models. */
    Drawing: createBridges(project, ownPane, client.beside).Drawing,

    /** Tracking of the elements until they are on site. */
    Materials: {
      /** Opens the client's page about it. */
      Show: () =>
        client.openFrame({
          title: '查看',
          width: '1400px',
          height: '900px',
          url: pageAddress('/DOZuziz/view/Materials/AddMaterials.html', { ProjectID: project })
        })
    },

    /** Comparison of several models side by side. */
    Board: {
      isBoard,
      /** Begins or ends the comparison. */
      modelBoardPattern(on: boolean): void {
        isBoard.value = on
        Object.assign(setting, { rightMenuShow: !on, cubeBoxShow: !on })
      },
      /** Shows one of the compared models, or all. */
      selectModel: (ID = '') => client.SectionSwitchV3?.(ID, 'model')
    },

    ShowTree: isShowTree,
    /** Closes the panels, except for the tree or the properties if named. */
    menuListClose(kept?: 'tree' | 'component'): void {
      if (kept !== 'tree') isShowTree.value = false
      if (kept !== 'component') Component.isInfo = false
      CameraSetting.show = false
      if (ModelChange.isShow) ModelChange.close()
      if (scene.clashes.isCollisionTuding.value) return
      TuDing.CloseAll()
      TuDing.isShowTuding = false
    },

    isReady: computed(() => models.list.value.length > 0 && !models.isLoading.value),
    /** Loads the user's menus, the trees and the adjustments, once the models are open. */
    async start(): Promise<void> {
      // The models are usable without any of these. The user sees the reason of a failure.
      await Promise.allSettled([loadModules(), menuTree.Get(), CameraSetting.getDefaultView(), ModelChange.get()])
      isStarted = true
      // Other pages of the client wait for this property before they highlight elements. The requests above would undo that.
      Object.assign(window, { Model })
    }
  })
}

export type Controller = ReturnType<typeof build>

/** Creates the controller. Its effects stop when the scene is disposed of. */
export function createController(scene: Scene, client: Client): Controller {
  const scope = effectScope(true)
  scene.engine.onDispose(() => scope.stop())
  return scope.run(() => build(scene, client)) as Controller
}
