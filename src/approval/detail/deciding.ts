import { type Ref, ref } from 'vue'
import { $tip } from '@/common/tip'
import { ApiError } from '@/utils/request'
import { mayBeStored } from '@/utils/request/error'

/** The server's word on a decision. Without an answer the user can try again. */
type Word = 'taken' | 'refused' | undefined

interface Deciding {
  /** No button does anything now. */
  busy: Ref<boolean>
  /** Runs what a button does, one at a time, and nothing more once the approval has gone on: its page then reads it again. */
  act(action: () => Promise<unknown>): Promise<void>
  /** Sends a decision and tells how it went. Answers whether that is settled. */
  send(post: () => Promise<unknown>, thanks: string, taken: () => void): Promise<boolean>
}

export function useDeciding(refused: () => void): Deciding {
  const busy = ref(false)
  let isOver = false
  /** The server may have accepted a decision although the user was told that it failed. */
  let isUnsure = false

  async function post(ask: () => Promise<unknown>): Promise<Word> {
    $tip.loading('提交中...')
    try {
      if (await ask()) return 'taken'
      $tip.toast('提交失败，请重试')
    } catch (error) {
      if (!(error instanceof ApiError)) throw error
      isUnsure = mayBeStored(error)
      // After a new login, the user continues where they were.
      if (!isUnsure && error.status !== 401) return 'refused'
    } finally {
      $tip.loaded()
    }
  }

  return {
    busy,
    async act(action) {
      if (busy.value) return
      busy.value = true
      try {
        await action()
      } finally {
        busy.value = isOver
        // The user has given up retrying.
        if (isUnsure && !isOver) refused()
        isUnsure = false
      }
    },
    async send(ask, thanks, taken) {
      const word = await post(ask)
      if (word === 'taken') {
        isOver = true
        $tip.toast(thanks)
        taken()
      } else if (word) refused()
      return Boolean(word)
    }
  }
}
