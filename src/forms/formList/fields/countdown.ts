import { computed, onBeforeUnmount, ref } from 'vue'

/** Returns the remaining whole seconds as a reactive value, and `undefined` after the end. */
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
