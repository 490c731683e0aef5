/** The saved views of a project's models, each with an image. */
import { ref, shallowRef } from 'vue'
import {
  addModelView,
  deleteModelView,
  editModelView,
  getModelRecords,
  getModelViews,
  type ModelView,
  setDefaultView
} from '@/api/ModelViewer'
import { uploadFile } from '@/api/upload'
import { actOn } from '@/common/actOn'
import { setFileUrl } from '@/common/files'
import { once } from '@/common/once'
import type { FileRecord } from '@/entities/file'
import { changeJson, parseList } from '@/entities/json'
import { showMessage } from '@/runtime/dialogs'
import { openDialog } from '@/runtime/present'
import { keepSubmission } from '@/utils/request'
import { noGuid } from '@/utils/where'
import type { Scene } from '../scene/scene'
import MissingModels from './MissingModels.vue'

/**
 * Reads the file record that `add` stores as JSON in the view. Without a file ID there is no URL,
 * and the result is falsy.
 */
export function pictureOf({ AnnexFile }: ModelView): string | undefined {
  const { FileID } = changeJson<FileRecord>(AnnexFile) ?? {}
  return FileID && setFileUrl(FileID)
}

/**
 * An entry in the JSON list `Models` of a view. The ID is compared with the scene's slots; the
 * name is stored too, so that a model which isn't loaded can still be named.
 */
export interface NamedModel {
  modelId: string
  modelName: string
}
/** Returns the models that were open when the view was saved. */
const modelsOf = ({ Models }: ModelView) => parseList<NamedModel>(Models)

export type Views = ReturnType<typeof createViews>

/**
 * Keeps the list of views in step with the server for one scene. `views` is undefined until the
 * first `load` or `add`. It is a shallow ref, so changes must assign a new array; altering a view
 * in place would update nothing on screen.
 */
export function createViews(scene: Scene) {
  const { project, models, camera } = scene
  const views = shallowRef<readonly ModelView[]>()
  const isSaving = ref(false)

  // A null response becomes an empty list, so that afterwards "no views" differs from "not loaded
  // yet".
  async function load(): Promise<readonly ModelView[]> {
    views.value = (await getModelViews({ ProjectID: project })) ?? []
    return views.value
  }

  const replace = (changed: ModelView): void => {
    views.value = views.value?.map(view => (view.ID === changed.ID ? changed : view))
  }

  /** Saves the current view with its image and pivot. */
  const add = once(async (): Promise<void> => {
    // Models that are still loading are left out, because the picture can't be relied on to show
    // them.
    const open = models.slots.filter(({ state }) => state === 'open')
    const [first] = open
    if (!first) return showMessage({ text: '模型中心点不存在，请点击模型获取中心点' })
    // Set only after the check above, whose early return would otherwise leave it on. The
    // `finally` block resets it after failures too.
    isSaving.value = true
    const send = keepSubmission()
    try {
      // For a walking camera this is already converted to an orbit view. A failed picture rejects
      // here, before anything is sent.
      const { image, View, Pivot } = await camera.takePicture()
      // Dots and whitespace become underscores: "Block A.rvt" is uploaded as "Block_A_rvt.png".
      // The upload comes first because the view stores the resulting file record.
      const file = await send(() => uploadFile(image, { name: `${first.Name.replaceAll(/[.\s]/g, '_')}.png` }))
      const added = {
        View,
        Pivot,
        Models: JSON.stringify(open.map(({ ID, Name }) => ({ modelId: ID, modelName: Name }))),
        ProjectInfo_ID: project,
        AnnexFile: JSON.stringify({ ...file, camera: View })
      }
      const view = await send(() => addModelView(project, added))
      views.value = [view, ...(views.value ?? [])]
      showMessage({ text: '视角添加成功！' })
    } finally {
      isSaving.value = false
    }
  })

  /** Restores a view, and asks which of its missing models to open. */
  async function show(view: ModelView): Promise<void> {
    // Shown at once for the models that are already there, before the user has to answer the
    // dialog.
    camera.show(view)
    const missing = modelsOf(view).filter(({ modelId }) => !models.slotOf(modelId))
    // Stays undefined if nothing is missing. An empty choice ends the method as well, with the
    // view already restored.
    const chosen = missing.length ? await openDialog<string[]>(MissingModels, { models: missing }) : undefined
    if (!chosen?.length) return
    const records = await getModelRecords(project, chosen)
    if (records.length < chosen.length) showMessage({ text: '模型不存在或已被删除' })
    await scene.open(records)
    // Restored again as the last step, so that the saved view is what remains after opening the
    // models.
    camera.show(view)
  }

  return {
    views,
    load,
    isSaving,
    add,
    show,

    /** Fetches a view as it is stored now. */
    newest: async (id: string): Promise<ModelView | undefined> =>
      (await getModelViews({ ProjectID: project }, { quiet: true }))?.find(({ ID }) => ID === id),

    async rename(view: ModelView): Promise<void> {
      // The response is laid over the given view, so fields that the server doesn't return are
      // kept.
      replace({ ...view, ...(await editModelView(project, view)) })
      showMessage({ text: '视口名称修改成功！' })
    },

    async remove(view: ModelView): Promise<void> {
      const { ID } = view
      await actOn(view, () => deleteModelView({ ProjectID: project, ID }))
      // Runs after the deletion has been awaited, so a rejected one leaves the list as it was.
      views.value = views.value?.filter(view => view.ID !== ID)
      showMessage({ text: '视角移除成功！' })
    },

    /** Makes a view the project's default, or removes the default. */
    async setDefault(view: ModelView): Promise<void> {
      // `view` still has its old flag throughout this method, so a default view is being unset
      // here and any other is being set.
      const answer = await setDefaultView({ ProjectID: project, ID: view.IsDefault ? noGuid : view.ID })
      // The new and the former default have other revisions now.
      const stored = await getModelViews({ ProjectID: project }, { quiet: true }).catch(() => undefined)
      // If fetching fails, the flags are worked out locally: only the given view can become the
      // default, and unsetting it leaves none.
      views.value = stored ?? views.value?.map(other => ({ ...other, IsDefault: other.ID === view.ID && !view.IsDefault }))
      if (view.IsDefault) camera.initCameraData()
      else void show(view)
      showMessage({ text: view.IsDefault ? '取消成功!' : answer || '设置成功！' })
    },

    /** Restores the project's default view if all its models are open. */
    async showDefault(): Promise<void> {
      const first = (await load()).find(({ IsDefault }) => IsDefault)
      // A default view that names no models leaves the camera alone. If some of its models are
      // missing, the home view is used instead, without the dialog of `show`.
      if (!first || !modelsOf(first).length) return
      if (modelsOf(first).every(({ modelId }) => models.slotOf(modelId))) camera.show(first)
      else camera.initCameraData()
    }
  }
}
