/** Highlights the elements of a record or a search result, and moves the camera to them. */
import type { ElementName } from '@/common/elements'
import { showMessage } from '@/runtime/dialogs'
import type { Engine } from '../engine/engine'
import { type Camera, hasView } from './camera'
import { type Colour, colourOf, type Given, listOf, type SelectedElement } from './elements'
import type { Filter } from './filter'
import { marks } from './marks'
import type { Models } from './models'
import type { Selection } from './selection'

const red: Colour = [255, 0, 0]

type Highlighted = ElementName & Partial<SelectedElement>

export function createHighlight({ commands }: Engine, models: Models, filter: Filter, camera: Camera, selection: Selection) {
  /** Highlights that were requested before the models were loaded. They are shown again whenever further models have been opened. */
  const waiting: (() => void)[] = []
  const search = { id: '', turn: 0 }

  /** Returns whether any of the elements exists. Otherwise, shows a message: a newer version of a model may lack what a record names. */
  function checkExistence(keys: string): boolean {
    const exists = !commands.GetBoxById(keys).isEmpty()
    if (keys && !exists && !models.isLoading.value) showMessage({ text: '构件不存在或已被删除' })
    return exists
  }

  /** Makes the model translucent except for the elements, and moves the camera to them. */
  function flyToElement(elements: readonly Highlighted[], animate?: boolean, times?: number): void {
    const last = elements.at(-1)
    const model = last && models.slotOf(last.ModelID)
    if (!model) return
    commands.SetModelAlpha(model.tag, 0.5)
    const keys = models.keysOf(elements)
    commands.SetElementAlpha(keys, 1)
    camera.FlyTo(keys, animate, times)
  }

  /** Renders elements on top of everything else, makes their models translucent, and moves the camera to them. */
  function bringToFront(elements: readonly ElementName[], colour = red): void {
    const keys = models.keysOf(elements)
    if (!checkExistence(keys)) return
    for (const ID of new Set(elements.map(({ ModelID }) => ModelID))) {
      const model = models.slotOf(ID)
      if (model) commands.SetModelAlpha(model.tag, 0.5)
    }
    camera.FlyTo(keys, true)
    commands.SetElementColor(keys, ...colour)
    // Elements behind many translucent ones would still be invisible.
    commands.HighLightElement(keys, ...colour)
  }

  /** Colours elements, by default red. */
  function SetModelElementColor(given: Given<Highlighted>, colour?: string): void {
    const keys = models.keysOf(listOf(given))
    if (keys) commands.SetElementColor(keys, ...colourOf(colour || '255,0,0'))
  }

  const whenOpen = (show: () => void): void => {
    if (models.isLoading.value || !models.slots.length) waiting.push(show)
    else show()
  }

  return {
    SetModelElementColor,

    /** Shows the highlights that were requested while models were loading. */
    showWaiting(): void {
      for (const show of waiting) show()
    },

    /** Selects elements, and moves the camera to them. */
    select(elements: readonly ElementName[]): void {
      selection.ids.value = elements.flatMap(element => models.elementOf(models.keyOf(element) ?? '') ?? [])
      bringToFront(elements)
    },

    /**
     * Marks elements, and restores the view that the last of them was stored with. Without a view, renders the elements on top. `keep`
     * doesn't reset the colours of other elements.
     */
    OnShowPosition(given: Given<Highlighted>, colour?: string, keep = false): void {
      if (!keep) filter.lift()
      const elements = listOf(given)
      const last = elements.at(-1)
      if (!last) return
      const missing = new Set(elements.filter(({ ModelID }) => !models.slotOf(ModelID)).map(({ ModelName }) => ModelName))
      if (missing.size) showMessage({ text: [...missing].map(name => `"${name}"没有打开！`).join('\n') })

      const keys = elements[0]?.ID ? models.keysOf(elements) : ''
      if (keys && !hasView(last) && !keep) {
        bringToFront(elements, colour ? colourOf(colour) : red)
        return
      }
      camera.show({ View: last.ViewPos, Pivot: last.currentPos })
      if (!checkExistence(keys)) return
      if (colour) commands.SetElementColor(keys, ...colourOf(colour))
      else marks[selection.mark.value](commands, keys, false)
    },

    /** Colours elements and restores the view of their record, or moves the camera to them if there is none. */
    showPositionAndHighLight(given: Given<Highlighted>, colour?: string, animate?: boolean): void {
      whenOpen(() => {
        const elements = listOf(given)
        SetModelElementColor(elements, colour)
        if (elements.some(hasView)) camera.LookTo(elements)
        else flyToElement(elements, animate)
      })
    },

    /** Moves the camera to elements regardless of their record's view, and colours them. */
    flyAndHighLight(given: Given<Highlighted>, colour?: string, animate?: boolean, times?: number): void {
      whenOpen(() => {
        flyToElement(listOf(given), animate, times)
        SetModelElementColor(given, colour)
      })
    },

    /** Moves the camera to the element with this ID. A repeated search continues with the next model that has one. */
    flytoElementByID(id: string): void {
      const hits = /^\d+$/.test(id) ? models.list.value.filter(({ tag }) => !commands.GetBoxById(`${tag}_${id}`).isEmpty()) : []
      search.turn = search.id === id ? search.turn + 1 : 0
      search.id = id
      const hit = hits[search.turn % hits.length]
      if (!hit) {
        showMessage({ text: '请输入正确的构件ID！' })
        return
      }
      filter.reset()
      bringToFront([{ ModelID: hit.ID, ID: id }])
    }
  }
}
