/** The progress of loading models, and of construction simulations. */
import { computed, reactive } from 'vue'
import type { Scene } from '../scene/scene'

/** Returns the progress of the model that is being loaded. */
export const createLoadingProgress = ({ models }: Scene) =>
  computed(() => {
    const all = models.all.value
    const place = all.findIndex(({ state }) => state === 'loading')
    const model = all[place]
    return {
      show: !!model,
      name: model?.Name ?? '',
      /** Number of the model, and the total number */
      num: place + 1,
      nums: all.length,
      currModelNum: all.filter(({ state }) => state === 'open').length,
      /** In per cent */
      width: 100 * (model?.share ?? 0)
    }
  })

/** Returns the date that a simulation has reached. The caller sets its first and last date. */
export function createSimulationProgress({ commands }: Scene) {
  const progress = reactive({
    show: false,
    title: '计划进度',
    begintime: '',
    endtime: '',
    /** In per cent */
    width: 0,
    showtime: computed((): string => {
      const [first, last] = [Date.parse(progress.begintime), Date.parse(progress.endtime)] as const
      return first <= last ? new Date(first + ((last - first) * progress.width) / 100).toLocaleDateString('sv') : ''
    })
  })
  commands.OnSimulateProcess = share => {
    progress.show = share > 0
    progress.width = 100 * share
  }
  return progress
}
