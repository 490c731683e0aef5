/**
 * Adjustments of the colour, opacity and position of elements, which are saved on the server. Resetting the view doesn't remove them, and
 * each can be hidden individually. The form previews its values on the model.
 */
import { computed, reactive, watch } from 'vue'
import type { CallOptions } from '@/api/endpoint'
import { type Adjustment, addAdjustment, deleteAdjustment, editAdjustment, getAdjustments } from '@/api/ModelDesk'
import { actOn } from '@/common/actOn'
import type { ElementName } from '@/common/elements'
import { onceEach } from '@/common/once'
import { createTurns } from '@/common/turns'
import { usePageData } from '@/components/load'
import { acceptAll, createMergedEdit } from '@/entities/edit'
import { isSame } from '@/entities/merge'
import { showError, showMessage, showSuccess } from '@/runtime/dialogs'
import { forRecord, keepSubmission, reloadOutdated } from '@/utils/request'
import { colorRGBtoHex, colorRgb } from '../scene/elements'
import { createLayers, type Layer } from '../scene/layers'
import { numberOf } from '../scene/placement'
import type { Scene } from '../scene/scene'
import { colorData } from './serviceColours'

/** The initial values of the form. Opacity is shown as transparency, in per cent. */
const empty = { Name: '', Color: '', Alpha: 0, offsetX: 0, offsetY: 0, offsetZ: 0 }
const axes = ['offsetX', 'offsetY', 'offsetZ'] as const
type Draft = typeof empty

/** The form's values for an adjustment. */
function draftOf({ Name, Color, Alpha, OffsetXYZ }: Adjustment): Draft {
  const [offsetX = 0, offsetY = 0, offsetZ = 0] = OffsetXYZ.split(',').map(numberOf)
  return { Name, Color, Alpha, offsetX, offsetY, offsetZ }
}
const written = ({ Name, Color, Alpha, ...offsets }: Draft) => ({ Name, Color, Alpha, OffsetXYZ: axes.map(axis => offsets[axis]).join() })

/** The values of an adjustment. */
type Look = Pick<Adjustment, 'Color' | 'Alpha' | 'OffsetXYZ'>
export interface ShownAdjustment extends Adjustment {
  /** Whether it is hidden on the model for now. */
  hide: boolean
  /** Whether its row is expanded. */
  isOpen: boolean
}
const elementsOf = ({ MmodelID, ElementIDs }: Adjustment): ElementName[] => ElementIDs.split(',').map(ID => ({ ModelID: MmodelID, ID }))

export type ModelChange = ReturnType<typeof createModelChange>

export function createModelChange({ engine, project, models, selection, tree, filter }: Scene) {
  const layers = createLayers(engine)
  /** The elements on which the form's values are previewed. */
  let tried: readonly ElementName[] = []

  /** Elements of a model that is still being loaded can't be changed yet. */
  const openModels = computed(() => models.slots.filter(({ state }) => state === 'open').map(({ ID }) => ID))

  function layerOf(elements: readonly ElementName[], { Color, Alpha, OffsetXYZ }: Look): Layer {
    const [x = 0, y = 0, z = 0] = OffsetXYZ.split(',').map(numberOf)
    const loaded = elements.filter(({ ModelID }) => openModels.value.includes(ModelID))
    return { keys: models.keysOf(loaded), colour: Color ? colorRgb(Color) : undefined, alpha: 1 - Alpha / 100, shift: [x, y, z] }
  }

  /** Shows all visible adjustments and the form's preview. An adjustment overrides those after it in the list. */
  function show(): void {
    const saved = change.currShowChangData.filter(({ ID }) => ID !== change.editID).toReversed()
    const all = [...saved.map(record => layerOf(elementsOf(record), record)), layerOf(tried, fields())]
    layers.show(all.filter(({ keys }) => keys))
  }
  function apply(): void {
    show()
    // The marks of selected elements would hide the new colours. The selection itself doesn't change.
    filter.reset()
  }

  /** Returns the elements to adjust: those of the edited adjustment, otherwise the selected ones, or all that are ticked in the tree. */
  function targets(): readonly ElementName[] {
    const record = change.allChangeData.find(({ ID }) => ID === change.editID)
    if (record) return elementsOf(record)
    return change.isSelectElement ? selection.ids.value : tree.GetFilteredComponent()
  }
  function preview(): void {
    tried = targets()
    apply()
  }

  /** Tells whether the form has been emptied or filled again while it was being saved. */
  const forms = createTurns()
  /** Identifies the form of a new adjustment until it is emptied. */
  let form = {}
  function clear(): void {
    forms.begin()
    form = {}
    Object.assign(change, empty, { editID: '', isEdit: false })
    tried = []
    apply()
    reloadOutdated()
  }

  const draft = (): Draft => {
    const { Name, Color, Alpha, offsetX, offsetY, offsetZ } = change
    return { Name, Color, Alpha, offsetX, offsetY, offsetZ }
  }
  const fields = () => written(draft())

  const fetchAll = async (options?: CallOptions) => (await getAdjustments({ ProjectID: project }, options)) ?? []
  const saveEditOf = (opened: Adjustment) =>
    createMergedEdit({
      opened,
      newest: async () => (await fetchAll({ quiet: true })).find(({ ID }) => ID === opened.ID),
      valuesOf: draftOf,
      async send(merged, { ID, MmodelID, ElementIDs }) {
        const sent = { ...written(merged), MmodelID, ElementIDs }
        return { ...sent, ...(await editAdjustment(sent, { ProjectID: project, ID })) }
      }
    })
  /** Saves the adjustment in the form. Returns what is stored then. */
  let saveEdit: ReturnType<typeof saveEditOf> | undefined

  function fill(record: Adjustment, values: Draft): void {
    forms.begin()
    saveEdit = saveEditOf({ ...record })
    Object.assign(change, values, { editID: record.ID, isEdit: true, isList: false })
    preview()
  }
  /**
   * Empties the form after it was saved. If the user has gone on typing, those values stay, and edit the adjustment that was added. There is
   * none if elements of several models were adjusted.
   */
  function finish(isOpen: () => boolean, sent: Draft, added?: Adjustment): void {
    if (!isOpen()) apply()
    else if (isSame(draft(), sent)) clear()
    else if (added) fill(added, draft())
  }

  /** Whether the form has a title. Tells the user if it doesn't. */
  function hasTitle(): boolean {
    if (!change.Name.trim()) showMessage({ text: '标题不能为空' })
    return Boolean(change.Name.trim())
  }

  const change = reactive({
    ...empty,
    isShow: false,
    /** Whether a new adjustment applies to the selected elements, or to those that are ticked in the tree. */
    isSelectElement: true,
    /** Whether the list is shown instead of the form. */
    isList: true,
    isEdit: false,
    editID: '',
    allChangeData: [] as ShownAdjustment[],
    currShowChangData: computed((): ShownAdjustment[] => change.allChangeData.filter(({ hide }) => !hide)),
    colorData,
    /** Converts a colour such as "255,153,0" to "#ff9900". */
    rgbTOHex: colorRGBtoHex,

    /** Sets the colour in the form, and previews it. */
    setColor(hex: string): void {
      change.Color = hex
      preview()
    },
    /** Sets the transparency in the form in per cent, and previews it. */
    setAlpha(percent: number): void {
      change.Alpha = percent
      preview()
    },
    /** Sets the distance along an axis in millimetres, and previews it. */
    setOffset(axis: 0 | 1 | 2, value: string | number): void {
      change[axes[axis]] = numberOf(value)
      preview()
    },
    /** Empties the form, except for the name, and ends the preview. */
    reset(): void {
      Object.assign(change, empty, { Name: change.Name })
      tried = []
      apply()
    },

    /** Returns the name of an adjustment's model. */
    nameOf: ({ MmodelID }: Adjustment): string => models.slotOf(MmodelID)?.Name ?? '',

    /** Loads the adjustments and applies them. */
    async get(): Promise<void> {
      const all = await fetchAll()
      // Newest first, so that it overrides the others.
      change.allChangeData = all
        .toSorted((one, other) => String(other.CreatedTime).localeCompare(String(one.CreatedTime)))
        .map(record => {
          const { hide = false, isOpen = false } = change.allChangeData.find(({ ID }) => ID === record.ID) ?? {}
          return { ...record, hide, isOpen }
        })
      apply()
    },
    /** Hides an adjustment for now, or applies it again. */
    showChangeOrNot(record: ShownAdjustment): void {
      record.hide = !record.hide
      apply()
    },
    /** Deletes an adjustment. */
    deleteData: onceEach(
      async (ID: string): Promise<void> => {
        const shown = change.allChangeData.find(record => record.ID === ID)
        await actOn({ ...shown, ID }, () => deleteAdjustment({ ProjectID: project, ID }))
        change.allChangeData = change.allChangeData.filter(record => record.ID !== ID)
        showSuccess('移除成功！')
        apply()
      },
      ID => ID
    ),

    /** Opens an adjustment in the form. */
    beginEdit(record: ShownAdjustment): void {
      fill(record, draftOf(record))
    },
    /** Saves the changed adjustment. */
    edit: onceEach(
      async (ID: string): Promise<void> => {
        if (!saveEdit || !hasTitle()) return
        const isOpen = forms.begin()
        const sent = draft()
        const saved = await saveEdit(sent, acceptAll)
        change.allChangeData = change.allChangeData.map(record => (record.ID === ID ? { ...record, ...saved } : record))
        showSuccess('视口名称修改成功！')
        finish(isOpen, sent)
      },
      ID => ID
    ),

    /** Saves a new adjustment for the selected elements, one for each model. */
    save: onceEach(
      async (): Promise<void> => {
        if (!hasTitle()) return
        const elements = targets()
        if (!elements.length) return showError('请选择模型构件！')
        const isOpen = forms.begin()
        const typed = draft()
        const send = keepSubmission()
        const ids = new Set(elements.map(({ ModelID }) => ModelID))
        for (const MmodelID of ids) {
          const ofModel = elements.filter(({ ModelID }) => ModelID === MmodelID)
          const sent = { ...written(typed), MmodelID, ElementIDs: ofModel.map(({ ID }) => ID).join() }
          const saved = await send(() => forRecord(MmodelID, () => addAdjustment(sent, { ProjectID: project })))
          // If saving fails for another model, a retry returns this one again.
          const others = change.allChangeData.filter(({ ID }) => ID !== saved.ID)
          change.allChangeData = [{ ...sent, ...saved, hide: false, isOpen: false }, ...others]
          showSuccess('模型调整保存成功！')
        }
        // The marks of the elements are gone, so the next adjustment must not include them unseen.
        if (selection.ids.value === elements) selection.clear()
        finish(isOpen, typed, ids.size > 1 ? undefined : change.allChangeData[0])
      },
      () => form
    ),

    /** Switches between the list and an empty form. */
    addElmentChange(): void {
      change.isList = !change.isList
      clear()
    },
    /** Closes the panel and ends the preview. */
    close(): void {
      Object.assign(change, { isShow: false, isList: true })
      clear()
    }
  })
  // Further models may be opened later.
  watch(openModels, show)
  usePageData(async () => {
    await change.get()
    return true
  })
  return change
}
