import { computed, onMounted, ref } from 'vue'

/** Resolves after the next frame is on the screen. */
export const nextFrame = (): Promise<void> => new Promise(done => requestAnimationFrame(() => setTimeout(done)))

/**
 * Counts from 0 to `last`, one step per frame. What takes long to render is rendered in as many steps, so that the app responds to taps
 * in between.
 */
export function useSteps(last: number) {
  const step = ref(0)
  onMounted(async () => {
    while (step.value < last) {
      await nextFrame()
      step.value++
    }
  })
  return { step, isComplete: computed(() => step.value >= last) }
}
