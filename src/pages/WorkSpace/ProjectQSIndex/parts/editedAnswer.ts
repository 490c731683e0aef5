import type { Answer } from '@/entities/issue'
import { persistedRef } from '@/runtime/storage'

/** The answer to edit, handed from the page of its issue to the form. */
export const editedAnswer = persistedRef<Answer | undefined>('FeedbackQuestion', undefined)
