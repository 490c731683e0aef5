/** Files that browsers may cache: with an ETag, so that an expired copy costs a few bytes and not a download. */
import { statSync } from 'node:fs'
import { type ServeStaticOptions, serveStatic } from '@hono/node-server/serve-static'
import type { Context, MiddlewareHandler } from 'hono'

const day = 86_400
/** For files whose names stay when their content changes, such as icons. */
const weekly = `public, max-age=${7 * day}`

/** Replaces the response by 304 without a body if the browser has the current version. */
export function ifModified(c: Context, response: Response): Response {
  const tag = response.headers.get('ETag')
  if (!tag || !c.req.header('If-None-Match')?.includes(tag)) return response
  void response.body?.cancel()
  const headers = ['ETag', 'Cache-Control', 'Vary'].flatMap(name => {
    const value = response.headers.get(name)
    return value ? [[name, value] as [string, string]] : []
  })
  return new Response(null, { status: 304, headers })
}

export function staticFiles(options: ServeStaticOptions, cacheControl: (path: string) => string = () => weekly): MiddlewareHandler {
  const serve = serveStatic({
    ...options,
    onFound(path, c) {
      const { size, mtimeMs } = statSync(path)
      c.header('ETag', `W/"${size.toString(36)}-${Math.round(mtimeMs).toString(36)}"`)
      c.header('Cache-Control', cacheControl(path) || weekly)
    }
  })
  return async (c, next) => {
    const response = await serve(c, next)
    // Without such a file, it is what the next handler has returned.
    return response instanceof Response ? ifModified(c, response) : undefined
  }
}
