/** The elements that somebody has chosen. Every change makes a new list, so that whoever shows it hears of each. */
import { ref, shallowRef } from 'vue'
import type { Engine } from '../engine/engine'
import type { SelectedElement } from './elements'
import type { Filter } from './filter'
import { type Mark, marks, unmark } from './marks'
import type { Models } from './models'

export type Selection = ReturnType<typeof createSelection>

const isSame = (a: SelectedElement) => (b: SelectedElement) => a.ModelID === b.ModelID && a.ID === b.ID

export function createSelection({ commands }: Engine, models: Models, filter: Filter) {
  const ids = shallowRef<readonly SelectedElement[]>([])
  const mark = ref<Mark>('color1')
  /** Marks all elements but the chosen ones. */
  const bOpposite = ref(false)

  const markKeys = (keys: string): void => {
    if (keys) marks[mark.value](commands, keys, bOpposite.value)
  }

  const selection = {
    ids,
    bOpposite,
    mark,
    /** Each tap adds an element, or takes it out again. */
    isAdding: false,
    /** The last tap: the key of the element, and the point as "x,y,z". */
    currentElement: '',
    currentPos: '',

    setMark(next: Mark): void {
      mark.value = next
      if (next === 'modelalpha') for (const { tag } of models.list.value) commands.SetModelAlpha(tag, 0.4)
    },

    /** Chooses elements, whose keys are joined by "#". */
    OnElementSelected(keys: string): void {
      selection.currentElement = keys
      if (!selection.isAdding) {
        filter.reset()
        ids.value = []
      }
      const picked = [...new Set(keys.split('#'))].flatMap(key => models.elementOf(key) ?? [])
      const taken = ids.value.filter(element => picked.some(isSame(element)))
      const ViewPos = commands.GetView()
      const added = picked.filter(element => !taken.some(isSame(element))).map(element => ({ ...element, ViewPos }))
      ids.value = [...ids.value.filter(element => !taken.includes(element)), ...added]

      if (!taken.length || bOpposite.value) markKeys(keys)
      else unmark(commands, models.keysOf(taken))
      if (bOpposite.value) unmark(commands, models.keysOf(ids.value))
    },

    OnClickPosition(point: string): void {
      selection.currentPos = point
      commands.SetPivot(point)
    },

    /** Marks what is chosen once more, after a reset has taken the marks away. */
    show: (): void => markKeys(models.keysOf(ids.value)),

    clear(): void {
      ids.value = []
    },

    /** The chosen elements with the current view and point, as records keep them. */
    getSelectedId(): readonly SelectedElement[] {
      const ViewPos = commands.GetView()
      ids.value = ids.value.map(element => ({ ...element, ViewPos, currentPos: selection.currentPos }))
      return ids.value
    }
  }
  return selection
}
