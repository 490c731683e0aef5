import { type ComputedRef, computed, type ShallowRef, shallowRef } from 'vue'
import { onReturn } from '@/runtime/page'
import { ApiError, denialOf } from '@/utils/request'

export interface Loaded<T> {
  value: ShallowRef<T | undefined>
  /** The reason in place of true if the user has no right to the data. */
  failed: ShallowRef<boolean | string>
  /** Why, where a page says more than that it failed. */
  reason: ShallowRef<unknown>
  /** The server knows no such thing, or none for this user: an old value has left, and asking again won't help. */
  gone: ComputedRef<boolean>
  /** Asks again; the old value stays until the new one is there. */
  load(): Promise<void>
}

/** Loads data when a page opens. `<LoadingState>` shows the progress, and offers to try again. */
export function useLoad<T>(ask: () => Promise<T>): Loaded<T> {
  const value = shallowRef<T>()
  const failed = shallowRef<boolean | string>(false)
  const reason = shallowRef<unknown>()
  const gone = computed(() => !!failed.value && reason.value instanceof ApiError && reason.value.status === 404)
  let latest = 0
  async function load() {
    const request = ++latest
    failed.value = false
    reason.value = undefined
    try {
      const answer = await ask()
      if (request !== latest) return
      value.value = answer
      // Where the server has nothing to say, a page would wait for ever.
      failed.value = answer === undefined || answer === null
    } catch (error) {
      if (request !== latest) return
      reason.value = error
      failed.value = denialOf(error) ?? true
      if (gone.value) value.value = undefined
    }
  }
  void load()
  // The user may have logged in again meanwhile, or left a dead spot.
  onReturn(() => failed.value && void load())
  return { value, failed, reason, gone, load }
}
