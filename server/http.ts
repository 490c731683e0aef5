/** Reads the query and the body of a request. */
import type { Context } from 'hono'
import type { RequestContext } from './area'
import { throwHttpError } from './httpError'
import type { User } from './people'
import { userOf } from './sessions'

export const tokenOf = (c: Context): string => /^Bearer (.+)$/i.exec(c.req.header('Authorization') ?? '')?.[1] ?? ''

export const requireUser = (c: Context): User => userOf(tokenOf(c)) ?? throwHttpError('登录已失效，请重新登录', 401)

/** Returns a reader for query parameters with case-insensitive names. Repeated values count once; different ones are joined by commas. */
export function queryOf(c: Context): RequestContext['query'] {
  const pairs = Object.entries(c.req.queries())
  return name => {
    const wanted = name.toLowerCase()
    const values = pairs.filter(([key]) => key.toLowerCase() === wanted).flatMap(([, given]) => given)
    return values.length ? [...new Set(values)].join(',') : undefined
  }
}

/**
 * Whether processing a value would fail: it is nested deeper than any record, or contains an object that can't be converted to text. Once
 * stored, it would break every list that reads it.
 */
const isHarmful = (value: unknown, depth = 0): boolean =>
  depth > 100 ||
  (value instanceof Object && (Object.hasOwn(value, 'toString') || Object.values(value).some(inner => isHarmful(inner, depth + 1))))

function parse(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return throwHttpError('提交的内容格式有误')
  }
}

/** Parses the request body: JSON or form data. Responds with 400 if it is invalid. */
export async function bodyOf(c: Context): Promise<unknown> {
  if (/form/i.test(c.req.header('Content-Type') ?? '')) return c.req.parseBody()
  const text = await c.req.text()
  const sent = text ? parse(text) : undefined
  return isHarmful(sent) ? throwHttpError('提交的内容格式有误') : sent
}
