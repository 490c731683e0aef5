import { type ComputedRef, computed } from 'vue'
import { usePage } from '@/runtime/page'

/** Returns the milliseconds until a carousel moves on: 0 while its page is hidden, and if the user prefers reduced motion. */
export function useAutoplay(): ComputedRef<number> {
  const page = usePage()
  const isStill = matchMedia('(prefers-reduced-motion: reduce)').matches
  return computed(() => (page.shown && !isStill ? 4000 : 0))
}
