/** The selected elements. Every change creates a new list, so that the user interface updates. */
import { ref, shallowRef } from 'vue'
import type { Engine } from '../engine/engine'
import type { Camera } from './camera'
import type { SelectedElement } from './elements'
import type { Filter } from './filter'
import { type Mark, marks, unmark } from './marks'
import type { Models } from './models'

export type Selection = ReturnType<typeof createSelection>

const isSame = (a: SelectedElement) => (b: SelectedElement) => a.ModelID === b.ModelID && a.ID === b.ID

export function createSelection({ commands }: Engine, models: Models, filter: Filter, camera: Camera) {
  const ids = shallowRef<readonly SelectedElement[]>([])
  const mark = ref<Mark>('color1')
  /** Whether to mark all other elements instead of the selected ones. */
  const bOpposite = ref(false)

  const markElements = (elements: readonly SelectedElement[]): void => {
    if (elements.length) marks[mark.value](commands, models.keysOf(elements), false)
  }
  function markOthers(): void {
    const selected = models.keysOf(ids.value)
    marks[mark.value](commands, selected, true)
    unmark(commands, selected)
  }

  const selection = {
    ids,
    bOpposite,
    mark,
    /** Whether a tap adds an element to the selection or removes it, instead of replacing the selection. */
    isAdding: false,
    /** The last tap: the element's key, and the point as "x,y,z". */
    currentElement: '',
    currentPos: '',

    setMark(next: Mark): void {
      mark.value = next
      if (next === 'modelalpha') for (const { tag } of models.list.value) commands.SetModelAlpha(tag, 0.4)
    },

    /** Handles the selection of elements, whose keys are joined by "#". */
    OnElementSelected(keys: string): void {
      selection.currentElement = keys
      if (!selection.isAdding) ids.value = []
      // The elements of a record are marked, too, but not selected.
      if (!selection.isAdding || filter.isLifted()) {
        filter.reset()
        selection.show()
      }
      const picked = keys.split('#').flatMap(key => models.elementOf(key) ?? [])
      const taken = ids.value.filter(element => picked.some(isSame(element)))
      const ViewPos = camera.getViewPos()
      const added = picked.filter(element => !taken.some(isSame(element))).map(element => ({ ...element, ViewPos }))
      ids.value = [...ids.value.filter(element => !taken.includes(element)), ...added]

      if (!picked.length) return
      unmark(commands, models.keysOf(taken))
      if (bOpposite.value) markOthers()
      else markElements(added)
    },

    OnClickPosition(point: string): void {
      selection.currentPos = point
      commands.SetPivot(point)
    },

    /** Marks the selected elements again after a reset. */
    show(): void {
      if (bOpposite.value && ids.value.length) markOthers()
      else markElements(ids.value)
    },

    clear(): void {
      ids.value = []
    },

    /** Returns elements with the current view and point, in the format of records. */
    withView(elements: readonly SelectedElement[]): SelectedElement[] {
      const ViewPos = camera.getViewPos()
      return elements.map(element => ({ ...element, ViewPos, currentPos: selection.currentPos }))
    },
    /** Returns the selected elements in the format of records. */
    getSelectedId: (): readonly SelectedElement[] => selection.withView(ids.value)
  }
  return selection
}
