import { type Ref, ref } from 'vue'
import { $tip } from '@/common/tip'
import { ApiError, mayBeStored } from '@/utils/request'

/** The server's response to a decision; `undefined` if the user can try again. */
type Outcome = 'accepted' | 'rejected' | undefined

export interface Decision {
  /** True while no button can be used. */
  busy: Ref<boolean>
  /** Runs the action of a button, one at a time. After an accepted decision, the buttons stay disabled until the page has reloaded. */
  act(action: () => Promise<unknown>): Promise<void>
  /** Sends a decision, and reports the result to the user. Resolves to `false` if the user can try again. */
  send(post: () => Promise<unknown>, thanks: string, onAccepted: () => void): Promise<boolean>
}

/** Sends the user's decision on an approval. `onRejected` runs if the approval may have changed, so that its page must reload. */
export function useDecision(onRejected: () => void): Decision {
  const busy = ref(false)
  let isOver = false
  /** The server may have accepted a decision although the user was told that it failed. */
  let isUnsure = false

  async function submit(post: () => Promise<unknown>): Promise<Outcome> {
    $tip.loading('提交中...')
    try {
      if (await post()) return 'accepted'
      $tip.toast('提交失败，请重试')
    } catch (error) {
      if (!(error instanceof ApiError)) throw error
      isUnsure = mayBeStored(error)
      // After a new login, the user continues where they were.
      if (!isUnsure && error.status !== 401) return 'rejected'
    } finally {
      $tip.loaded()
    }
  }

  return {
    busy,
    async act(action) {
      if (busy.value) return
      busy.value = true
      isOver = false
      try {
        await action()
      } finally {
        busy.value = isOver
        // The user has given up retrying.
        if (isUnsure && !isOver) onRejected()
        isUnsure = false
      }
    },
    async send(post, thanks, onAccepted) {
      const outcome = await submit(post)
      if (outcome === 'accepted') {
        isOver = true
        $tip.toast(thanks)
        onAccepted()
      } else if (outcome === 'rejected') onRejected()
      return outcome !== undefined
    }
  }
}
