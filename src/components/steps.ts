import { computed, onMounted, ref } from 'vue'

/**
 * Counts from 0 to `last`, one step per frame. What takes long to render is rendered in as many steps, so that the app responds to taps
 * in between.
 */
export function useSteps(last: number) {
  const step = ref(0)
  onMounted(async () => {
    while (step.value < last) {
      await new Promise(done => requestAnimationFrame(() => setTimeout(done)))
      step.value++
    }
  })
  return { step, isComplete: computed(() => step.value >= last) }
}
