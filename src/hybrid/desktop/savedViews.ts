/** The saved views of the project's models. */
import { reactive } from 'vue'
import type { ModelView } from '@/api/ModelViewer'
import { onceEach } from '@/common/once'
import { usePageData } from '@/components/load'
import { acceptAll, createMergedEdit } from '@/entities/edit'
import { isSame } from '@/entities/merge'
import { reloadOutdated } from '@/utils/request'
import { createViews } from '../panels/views'
import type { Scene } from '../scene/scene'

export function createSavedViews(scene: Scene) {
  const { views, isSaving, load, add, show, newest, rename, remove, setDefault, showDefault } = createViews(scene)

  usePageData(async () => Boolean(await load().catch(() => undefined)))

  const nameOf = ({ Name = '', Description = '' }: Partial<ModelView>) => ({ Name, Description })
  const saveEditOf = (opened: ModelView) =>
    createMergedEdit({
      opened,
      newest: () => newest(opened.ID),
      valuesOf: view => nameOf(view),
      send: (values, stored) => rename({ ...stored, ...values })
    })
  /** By the view's ID. */
  const edits = new Map<string, ReturnType<typeof saveEditOf>>()

  const setting = reactive({
    show: false,
    list: views,
    isSaving,
    /** The edited names and descriptions by the view's ID. Several views can be edited at the same time. */
    edited: {} as Record<string, { Name: string; Description: string }>,

    /** Opens or closes the list of views. */
    async openMenu(): Promise<void> {
      setting.show = !setting.show
      if (setting.show) await load()
    },
    /** Saves the current view and opens the list, for a menu at the pointer. */
    async rightKeySavePos(): Promise<void> {
      setting.show = true
      const isLoaded = !!setting.list
      // First the view: the user may move the camera while the list is loading.
      await add().finally(() => isLoaded || load())
    },
    /** Loads the views. */
    Get: load,
    /** Saves the current view. */
    Set: add,
    /** Deletes a view. */
    Delete: onceEach(remove, view => view.ID),

    /** Begins to rename a view. */
    beginEdit(view: ModelView): void {
      setting.edited[view.ID] = nameOf(view)
      edits.set(view.ID, saveEditOf(view))
    },
    /** Saves the new name. */
    saveName: onceEach(
      async ({ ID }: ModelView): Promise<void> => {
        const entered = nameOf(setting.edited[ID] ?? {})
        await edits.get(ID)?.(entered, acceptAll)
        // The user may have gone on typing.
        if (isSame(setting.edited[ID], entered)) delete setting.edited[ID]
      },
      ({ ID }) => ID
    ),
    /** Cancels the renaming. */
    canselName({ ID }: ModelView): void {
      delete setting.edited[ID]
      reloadOutdated()
    },

    /** Restores a view, and offers to open the models that it lacks. */
    setPivotView: show,
    /** Makes a view the one with which the project opens, or undoes that. */
    setDefaultView: onceEach(setDefault, view => view.ID),
    /** Restores the project's default view, once the models have been loaded. */
    getDefaultView: showDefault
  })
  return setting
}
