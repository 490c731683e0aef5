/** Tells the server's answers from what a hotspot's login page, or a line that broke, leaves in their place. */
import { ApiError } from './error'

/** What a call expects as its answer: a record with its ID, anything at all, a list, or maybe nothing. */
export type Expected = 'record' | 'answer' | 'list' | 'nothing'

export const unanswered = '请检查网络设置!'

/** Some answers are bare words; what begins like JSON or markup must be whole JSON. */
function parse(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    if (/^\s*[[{"<]/.test(text)) throw new ApiError(unanswered)
    return text
  }
}

export function readAnswer(text: string, status: number, expected: Expected): unknown {
  const answer = text ? parse(text) : undefined
  // Status 204 says by itself that there is nothing.
  const isAnswer = !!text || status === 204
  const isRecord = !!(answer as { ID?: string } | null | undefined)?.ID
  const sound = { record: isRecord, answer: isAnswer, list: isAnswer, nothing: true }
  if (!sound[expected]) throw new ApiError(unanswered)
  return expected === 'list' ? (answer ?? []) : answer
}

/** The message of a refusal, if it's the server's own. */
export function readMessage(text: unknown): string | undefined {
  try {
    const { Message } = JSON.parse(String(text))
    return typeof Message === 'string' && Message ? Message : undefined
  } catch {
    return undefined
  }
}
