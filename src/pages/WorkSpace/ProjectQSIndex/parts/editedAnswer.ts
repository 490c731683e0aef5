import type { Answer } from '@/entities/issue'
import { stored } from '@/runtime/storage'

/** The answer to edit, handed from the page of its issue to the form. */
export const editedAnswer = stored<Answer | undefined>('FeedbackQuestion', undefined)
