import type { Answer } from '@/entities/issue'
import { persistedRef } from '@/runtime/storage'

/** The reply to edit, which the page of the issue passes to the form. */
export const editedAnswer = persistedRef<Answer | undefined>('FeedbackQuestion', undefined)
