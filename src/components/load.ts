import {
  type ComputedRef,
  computed,
  getCurrentScope,
  hasInjectionContext,
  inject,
  onScopeDispose,
  ref,
  type ShallowRef,
  shallowRef,
  watch
} from 'vue'
import { online } from '@/runtime/device'
import { restoreFocus } from '@/runtime/modal'
import { onReturn, pageKey } from '@/runtime/page'
import { currentPage } from '@/runtime/pages'
import { denialOf, isMissing, mayBeStored, type Reload, registerPageData, reloadOutdated } from '@/utils/request'

export interface Loaded<T> {
  value: ShallowRef<T | undefined>
  /** The reason in place of true if the user has no right to the data. */
  failed: ShallowRef<boolean | string>
  /** The error, for pages that show more than a general message. */
  reason: ShallowRef<unknown>
  /** The data doesn't exist for this user: the old value was removed, and a retry won't help. */
  gone: ComputedRef<boolean>
  /** Loads the data again. The old value stays until then. Of several requests only the latest counts, which prevents race conditions. */
  load(): Promise<void>
  /** Loads other data, such as for another filter. The old value disappears at once, because it would seem to be the result. */
  loadOther(): Promise<void>
}

addEventListener('online', () => reloadOutdated())

/** Registers a part of the page's data, which is loaded again when it may be outdated. `load` resolves to `false` if it fails. */
export function usePageData(load: Reload): void {
  const page = (hasInjectionContext() && inject(pageKey, undefined)) || currentPage()
  const remove = page && registerPageData(page, load)
  if (remove && getCurrentScope()) onScopeDispose(remove)
}

/** How many loads have succeeded after a failure. */
const recoveries = ref(0)

/**
 * Runs when what has failed may succeed: the user comes back to the page, maybe after a new login, the phone is online again, or another
 * retry has succeeded.
 */
export function onRetry(retry: () => void): void {
  onReturn(retry)
  watch([online, recoveries], ([connected]) => connected && retry())
}

/**
 * Whether the page shows the data, so that the user can decide about it. Otherwise, it is loaded now. If the server rejects that, there is
 * nothing to wait for: some don't let approvers read everything.
 */
export async function isShown({ value, failed, reason, load }: Loaded<unknown>): Promise<boolean> {
  if (value.value !== undefined && !failed.value) return true
  await load()
  return Boolean(failed.value) && !mayBeStored(reason.value)
}

/** Loads data when a page opens. `<LoadingState>` shows a skeleton, and a retry button after an error. */
export function useLoad<T>(fetchData: () => Promise<T>): Loaded<T> {
  const value = shallowRef<T>()
  const failed = shallowRef<boolean | string>(false)
  const reason = shallowRef<unknown>()
  const gone = computed(() => !!failed.value && isMissing(reason.value))
  let latest = 0
  async function loadIf(isWanted: () => boolean) {
    const request = ++latest
    const hadFailed = Boolean(failed.value)
    const isFirst = value.value === undefined && !hadFailed
    failed.value = false
    reason.value = undefined
    try {
      const response = await fetchData()
      if (request !== latest || (value.value !== undefined && !isWanted())) return
      value.value = response
      // Without this, a page would show its skeleton forever after an empty response.
      failed.value = response === undefined || response === null
      if (hadFailed && !failed.value) recoveries.value++
    } catch (error) {
      if (request !== latest) return
      reason.value = error
      failed.value = denialOf(error) ?? true
      if (gone.value) value.value = undefined
    }
    if (!isFirst) void restoreFocus()
  }
  const load = () => loadIf(() => true)
  function loadOther() {
    value.value = undefined
    return load()
  }
  void load()
  onRetry(() => failed.value && void load())
  usePageData(async isWanted => {
    await loadIf(isWanted)
    // A rejection is the result, too.
    return isWanted() && !mayBeStored(reason.value)
  })
  return { value, failed, reason, gone, load, loadOther }
}
