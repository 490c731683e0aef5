/** The saved views of the project's models. */
import { reactive } from 'vue'
import type { ModelView } from '@/api/ModelViewer'
import { createViews } from '../panels/views'
import type { Scene } from '../scene/scene'

export function createSavedViews(scene: Scene) {
  const { views, isSaving, load, add, show, rename, remove, setDefault, showDefault } = createViews(scene)

  const setting = reactive({
    show: false,
    list: views,
    isSaving,
    /** Names and descriptions that are being written, by the view's ID: several may be at once. */
    edited: {} as Record<string, { Name: string; Description: string }>,

    async openMenu(): Promise<void> {
      setting.show = !setting.show
      if (setting.show) await load()
    },
    /** From the menu at the pointer: the list opens, with the new view at its top. */
    async rightKeySavePos(): Promise<void> {
      setting.show = true
      if (!setting.list) await load()
      await add()
    },
    Get: load,
    Set: add,
    Delete: remove,

    beginEdit({ ID, Name = '', Description = '' }: ModelView): void {
      setting.edited[ID] = { Name, Description }
    },
    async saveName(view: ModelView): Promise<void> {
      await rename({ ...view, ...setting.edited[view.ID] })
      delete setting.edited[view.ID]
    },
    canselName({ ID }: ModelView): void {
      delete setting.edited[ID]
    },

    /** Brings a view back, and offers to open the models that it lacks. */
    setPivotView: show,
    setDefaultView: setDefault,
    /** Belongs after the page's models have come. */
    getDefaultView: showDefault
  })
  return setting
}
