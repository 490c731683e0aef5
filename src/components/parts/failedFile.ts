import { type Ref, ref, watch } from 'vue'
import { online } from '@/runtime/device'

/** Returns a ref for the URL of a picture or video that failed to load. It is cleared, so that the file loads again, once the phone is online. */
export function useFailedFile(): Ref<string | undefined> {
  const failed = ref<string>()
  watch(online, connected => {
    if (connected) failed.value = undefined
  })
  return failed
}
