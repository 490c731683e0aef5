/** Reads the query and the body of a request. */
import type { Context } from 'hono'
import type { RequestContext } from './area'
import { throwHttpError } from './httpError'
import type { User } from './people'
import { userOf } from './sessions'

export const tokenOf = (c: Context): string => /^Bearer (.+)$/i.exec(c.req.header('Authorization') ?? '')?.[1] ?? ''

export const loggedIn = (c: Context): User => userOf(tokenOf(c)) ?? throwHttpError('登录已失效，请重新登录', 401)

/** Names in any case. Some pairs come twice: equal ones count once, others are joined by a comma, as orders are. */
export function queryOf(c: Context): RequestContext['query'] {
  const pairs = Object.entries(c.req.queries())
  return name => {
    const wanted = name.toLowerCase()
    const values = pairs.filter(([key]) => key.toLowerCase() === wanted).flatMap(([, given]) => given)
    return values.length ? [...new Set(values)].join(',') : undefined
  }
}

/** No record goes that deep, and neither storing nor answering it would end. */
const isEndless = (value: unknown, depth = 0): boolean =>
  depth > 100 || (value instanceof Object && Object.values(value).some(inner => isEndless(inner, depth + 1)))

function parse(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return throwHttpError('提交的内容格式有误')
  }
}

/** JSON, or the fields of a form. */
export async function bodyOf(c: Context): Promise<unknown> {
  if (/form/i.test(c.req.header('Content-Type') ?? '')) return c.req.parseBody()
  const text = await c.req.text()
  const sent = text ? parse(text) : undefined
  return isEndless(sent) ? throwHttpError('提交的内容嵌套过深') : sent
}
