/** The progress of long work: models being loaded, and a building that grows. */
import { computed, reactive } from 'vue'
import type { Scene } from '../scene/scene'

/** The model that is on its way. */
export const createLoadingProgress = ({ models }: Scene) =>
  computed(() => {
    const place = models.slots.findIndex(({ state }) => state === 'loading')
    const model = models.slots[place]
    return {
      show: !!model,
      name: model?.Name ?? '',
      /** Its number among so many. */
      num: place + 1,
      nums: models.slots.length,
      currModelNum: models.slots.filter(({ state }) => state === 'open').length,
      /** In per cent. */
      width: 100 * (model?.share ?? 0)
    }
  })

/** The day that a simulation has reached. Whoever starts one says from which day to which it goes. */
export function createSimulationProgress({ commands }: Scene) {
  const progress = reactive({
    show: false,
    title: '计划进度',
    begintime: '',
    endtime: '',
    /** In per cent. */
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
