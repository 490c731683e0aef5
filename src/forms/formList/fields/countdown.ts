import { computed, onBeforeUnmount, ref } from 'vue'

/** Whole seconds until a moment, ticking on the screen; none once it has passed. */
export function useCountdown() {
  const end = ref(0)
  const now = ref(0)
  let timer: ReturnType<typeof setInterval> | undefined

  function tick() {
    now.value = Date.now()
    if (now.value >= end.value) clearInterval(timer)
  }
  function countTo(moment: number) {
    clearInterval(timer)
    end.value = moment
    timer = setInterval(tick, 1000)
    tick()
  }
  onBeforeUnmount(() => clearInterval(timer))

  return { left: computed(() => Math.max(0, Math.ceil((end.value - now.value) / 1000))), countTo }
}
