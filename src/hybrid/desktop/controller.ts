/**
 * The desktop's model page, without its looks: all that it shows and offers, for a template to bind to. The desktop client
 * holds the page in a frame and shows it there; `client` is what it does for the page.
 */
import { computed, effectScope, reactive, ref, watch } from 'vue'
import { projectInfo } from '@/api/menu'
import { ask, showMessage } from '@/runtime/dialogs'
import { createModelChange } from '../panels/adjustment'
import { type Colour, colorRgb } from '../scene/elements'
import type { Scene } from '../scene/scene'
import { createCameraSetting } from './cameraSetting'
import type { Client } from './client'
import { createComponentPanel } from './componentPanel'
import { createMenuTree } from './menuTree'
import { createModel } from './model'
import { createTuDing } from './pins/tuDing'
import { createQrCode } from './qrCode'

const backColours: Record<string, Colour> = { white: [255, 255, 255], blue: [45, 123, 255], grey: [237, 237, 237], black: [2, 16, 25] }

/** How the model shows, and how one walks in it. */
function createSetting({ commands, selection }: Scene) {
  const setting = reactive({
    backColour: 'grey',
    isSetBackImage: false,
    isApplyGravity: false,
    isApplyCollision: false,
    /** Marks all elements but the chosen ones. */
    bOpposite: selection.bOpposite,
    rightMenuShow: true,
    cubeBoxShow: true
  })
  watch(
    () => backColours[setting.backColour],
    colour => colour && commands.SetBackColor(...colour),
    { immediate: true }
  )
  watch(
    () => setting.isApplyGravity,
    on => commands.ApplyGravity(on)
  )
  watch(
    () => setting.isApplyCollision,
    on => commands.ApplyCollision(on)
  )
  watch(
    () => setting.isSetBackImage,
    on => (on ? commands.SetBackImg('/static/img/model/pz.jpg') : commands.RemoveBackImg())
  )
  return setting
}

/** Tools that work on the whole scene. */
function createTools(scene: Scene) {
  const { commands } = scene
  const tools = reactive({
    Blow: {
      value: 0,
      modelBlow(value: number): void {
        tools.Blow.value = value
        commands.Blow(value)
      }
    },
    Search: { elementID: '', flytoElement: () => scene.highlight.flytoElementByID(tools.Search.elementID.trim()) },
    Clip: {
      isClip: false,
      isShowClipBox: true,
      clipModel(): void {
        tools.Clip.isClip = !tools.Clip.isClip
        if (tools.Clip.isClip) {
          commands.StartClip()
          showMessage({ text: '右键剖切' })
        } else commands.StopClip()
      },
      SetClipBoxVisible(isHidden: boolean): void {
        tools.Clip.isShowClipBox = !isHidden
        commands.SetClipBoxVisible(!isHidden)
      }
    },
    /** A rectangle chooses the elements in it. */
    kuangxuan: false,
    kuangXuan(): void {
      tools.kuangxuan = !tools.kuangxuan
      if (tools.kuangxuan) commands.StartRectCheck()
      else commands.CloseRectCheck()
    },
    ModelTranslation: scene.ModelTranslationXYZ,
    ModelRotation: scene.ModelRotation
  })
  const leaveRectangle = ({ key }: KeyboardEvent): void => {
    if (key === 'Escape' && tools.kuangxuan) tools.kuangXuan()
  }
  document.addEventListener('keyup', leaveRectangle, { signal: scene.engine.signal })
  return tools
}

function build(scene: Scene, client: Client) {
  const { project, commands, models } = scene
  const modules = ref<ReadonlySet<string>>(new Set())
  /** Whether the user's menus hold a module. The server checks his rights too. */
  const HasQzModuleKey = (key: string): boolean => modules.value.has(key)

  const setting = createSetting(scene)
  const tools = createTools(scene)
  const ModelChange = createModelChange(scene)
  const CameraSetting = createCameraSetting(scene)
  const Component = createComponentPanel(scene)
  const TuDing = createTuDing(scene, client, HasQzModuleKey)
  const menuTree = createMenuTree(scene)
  const isShowTree = ref(false)

  return reactive({
    modelList: models.list,
    setting,
    ...tools,
    Scene: {
      SetBackColor(hex: string): void {
        setting.isSetBackImage = false
        commands.SetBackColor(...colorRgb(hex))
      },
      async removeLoadingModel(): Promise<void> {
        if (!(await ask({ title: '提示', text: '确定清空模型？' }))) return
        for (const { ID } of models.list.value) models.remove(ID)
      }
    },
    /** Everything as it was when the models had come. What people have adjusted stays. */
    mobileRefresh(): void {
      scene.Refresh()
      tools.Blow.value = 0
      tools.Clip.isClip = false
    },

    HasQzModuleKey,
    ModelChange,
    CameraSetting,
    Component,
    TuDing,
    menuTree,
    QrCode: createQrCode(scene, client),
    /** For the other pages of the client. */
    Model: createModel(scene),

    Board: {
      isBoard: ref(false),
      /** Chooses one of the models that the client compares, or all. */
      selectModel: (ID = '') => client.SectionSwitchV3?.(ID, 'model')
    },

    ShowTree: isShowTree,
    /** Closes the panels at the right but one: the tree, the properties, or none of them. */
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
    /** What belongs after the models have come. */
    async start(): Promise<void> {
      const { navList, workList } = await projectInfo({ type: 0, projectID: project })
      modules.value = new Set([...navList, ...workList].map(({ ModuleKey }) => ModuleKey))
      await Promise.all([menuTree.Get(), CameraSetting.getDefaultView(), ModelChange.get()])
    }
  })
}

export type Controller = ReturnType<typeof build>

/** Lives as long as its scene. */
export function createController(scene: Scene, client: Client): Controller {
  const scope = effectScope(true)
  scene.engine.onDispose(() => scope.stop())
  return scope.run(() => build(scene, client)) as Controller
}
