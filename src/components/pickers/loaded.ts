import { shallowReactive } from 'vue'

export interface Loaded<T> {
  /** Absent until it is there. */
  readonly value: T | undefined
  readonly failed: boolean
  again(): Promise<void>
}

/** What a picker shows, asked for when it opens. The picker itself draws a failure, with a way to try again. */
export function useLoaded<T>(load: () => Promise<T>): Loaded<T> {
  const state = shallowReactive({ value: undefined as T | undefined, failed: false, again })
  async function again() {
    state.failed = false
    try {
      state.value = await load()
    } catch (error) {
      console.warn(error)
      state.failed = true
    }
  }
  void again()
  return state
}
