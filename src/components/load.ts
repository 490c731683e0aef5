import { type ShallowRef, shallowRef } from 'vue'

export interface Loaded<T> {
  value: ShallowRef<T | undefined>
  failed: ShallowRef<boolean>
  /** Asks again; the old value stays until the new one is there. */
  load(): Promise<void>
}

/** What a page asks of the server when it opens. `<Waiting>` stands in for it, and offers to try again. */
export function useLoad<T>(ask: () => Promise<T>): Loaded<T> {
  const value = shallowRef<T>()
  const failed = shallowRef(false)
  let question = 0
  async function load() {
    const asked = ++question
    failed.value = false
    try {
      const answer = await ask()
      if (asked === question) value.value = answer
    } catch {
      if (asked === question) failed.value = true
    }
  }
  void load()
  return { value, failed, load }
}
