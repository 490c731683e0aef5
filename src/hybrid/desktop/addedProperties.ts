/** Adds properties to an element. */
import { reactive } from 'vue'
import { addExtendProperty, deleteExtendProperty, type ExtendProperty, editExtendProperty, getExtendProperties } from '@/api/ModelViewer'
import { actOn } from '@/common/actOn'
import { onceEach } from '@/common/once'
import { createTurns } from '@/common/turns'
import { usePageData } from '@/components/load'
import { acceptAll, createMergedEdit } from '@/entities/edit'
import { isSame } from '@/entities/merge'
import { showError, showSuccess } from '@/runtime/dialogs'
import { reloadOutdated } from '@/utils/request'
import type { SelectedElement } from '../scene/elements'

type Draft = Partial<ExtendProperty> & { Name: string; ComponentName: string }

const valuesOf = ({ Name, ComponentName }: Draft) => ({ Name, ComponentName })

const saveEditOf = (opened: ExtendProperty) =>
  createMergedEdit({
    opened,
    async newest() {
      const properties = await getExtendProperties({ ModelID: opened.ProjectModel_ID, glid: opened.Component_ID }, { quiet: true })
      return properties?.find(({ ID }) => ID === opened.ID)
    },
    valuesOf,
    // A property stays with its element, even if another element is selected now.
    send: (values, { ID, ProjectModel_ID, Component_ID }) => editExtendProperty({ ...values, ProjectModel_ID, Component_ID }, { ID })
  })

/** `chosen` returns the element whose properties are shown. */
export function createAddedProperties(chosen: () => SelectedElement | undefined) {
  const turns = createTurns()
  let saveEdit: ReturnType<typeof saveEditOf> | undefined

  /** Resolves to `false` if another element has been selected meanwhile. */
  async function loadList(): Promise<boolean> {
    const element = chosen()
    const isLast = turns.begin()
    const list = element ? ((await getExtendProperties({ ModelID: element.ModelID, glid: element.ID })) ?? []) : []
    if (isLast()) attributes.list = list
    return isLast()
  }

  const attributes = reactive({
    list: [] as ExtendProperty[],
    /** The property in the form. A new one has no ID. */
    draft: undefined as Draft | undefined,

    /** Loads the added properties of the selected element, and closes the form. */
    async Get(): Promise<void> {
      if (await loadList()) attributes.draft = undefined
    },

    /** Opens or closes an empty form. */
    Add(): void {
      const element = chosen()
      if (!element) showError('请先选择构件！')
      else if (attributes.draft) {
        attributes.draft = undefined
        reloadOutdated()
      } else attributes.draft = { Name: '', ComponentName: '', ProjectModel_ID: element.ModelID, Component_ID: element.ID }
    },
    /** Opens a property in the form. */
    Edit(attribute: ExtendProperty): void {
      attributes.draft = { ...attribute }
      saveEdit = saveEditOf({ ...attribute })
    },

    /** Saves the form and closes it, unless the user has gone on typing. */
    Save: onceEach(
      async (): Promise<void> => {
        const { draft } = attributes
        if (!draft?.Name || !draft.ComponentName) return showError('请输入相关信息！')
        const values = valuesOf(draft)
        if (draft.ID) {
          await saveEdit?.(values, acceptAll)
          showSuccess('修改成功！')
        } else {
          const { ProjectModel_ID = '', Component_ID = '' } = draft
          const place = { ProjectModel_ID, Component_ID }
          const stored = await addExtendProperty({ ...values, ...place })
          if (attributes.draft === draft) saveEdit = saveEditOf({ ...stored, ...values, ...place })
          draft.ID = stored.ID
          showSuccess('添加成功！')
        }
        if (attributes.draft === draft && isSame(valuesOf(draft), values)) attributes.draft = undefined
        await loadList()
      },
      (): unknown => attributes.draft
    ),

    /** Deletes a property. */
    Delete: onceEach(
      async (attribute: ExtendProperty): Promise<void> => {
        const { ID } = attribute
        await actOn(attribute, () => deleteExtendProperty({ ID }))
        attributes.list = attributes.list.filter(other => other.ID !== ID)
        showSuccess('删除成功！')
      },
      attribute => attribute.ID
    )
  })
  usePageData(loadList)
  return attributes
}
