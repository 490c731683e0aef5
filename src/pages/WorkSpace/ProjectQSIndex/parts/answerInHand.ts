import type { Answer } from '@/entities/issue'
import { stored } from '@/runtime/storage'

/** The answer that is being changed, from the page to the one where it is written. */
export const answerInHand = stored<Answer | undefined>('FeedbackQuestion', undefined)
