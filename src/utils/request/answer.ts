/**
 * Parses responses, and detects those that don't come from the server: from the login page of a captive portal, or truncated by a lost
 * connection.
 */
import { ApiError } from './error'

/**
 * The expected response: a record with its ID, a new record that some servers don't return, anything that isn't empty, a list, or possibly
 * nothing.
 */
export type Expected = 'record' | 'optionalRecord' | 'answer' | 'list' | 'nothing'

export const unanswered = '请检查网络设置!'

/**
 * Parses a response body. Some endpoints return plain text. A body that starts like JSON or HTML but isn't valid JSON is truncated or
 * comes from a captive portal: throws an `ApiError`.
 */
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
  // An empty body is only valid with status 204.
  const isAnswer = !!text || status === 204
  const isRecord = !!(answer as { ID?: string } | null | undefined)?.ID
  // Some servers wrap a list in an object. Any other object or text, such as an error message with status 200, isn't a list.
  const list = answer ?? []
  const isList = isAnswer && [list, ...Object.values(list)].some(Array.isArray)
  const sound = { record: isRecord, optionalRecord: true, answer: isAnswer, list: isList, nothing: true }
  if (!sound[expected]) throw new ApiError(readMessage(text) ?? unanswered)
  return expected === 'list' ? list : answer
}

/** Returns the server's message from the body of an error response. */
export function readMessage(text: unknown): string | undefined {
  try {
    const { Message } = JSON.parse(String(text))
    return typeof Message === 'string' && Message ? Message : undefined
  } catch {
    return undefined
  }
}
