/** The server's API, and the files that pages request by a plain URL. */
import type { HttpBindings } from '@hono/node-server'
import { type Context, Hono } from 'hono'
import { bodyLimit } from 'hono/body-limit'
import { cors } from 'hono/cors'
import { isDiskFull } from './dataFile'
import { handleRequest } from './dispatch'
import { fileRoutes } from './fileRoutes'
import { bodyOf, queryOf, requireUser, tokenOf } from './http'
import { HttpError, throwHttpError } from './httpError'
import { users } from './people'
import { seed } from './seeds'
import { logIn, logOut, userOf } from './sessions'
import { viewerRoutes } from './viewer/routes'

if (!users.all().length) seed()

/** Whether the server handles a URL. Other URLs are files of the app. */
export const serves = (url = ''): boolean => /^\/(api|appdrawingmodel|config|dozuziz|fonts|projects|qrmobile|quenra)\//i.test(url)

// Endpoints are case-insensitive, file names aren't.
const getPath = (request: Request) => new URL(request.url).pathname.replace(/^\/api\/.*/i, path => path.toLowerCase())

export const app = new Hono({ getPath })

// In the installed app, pages have another origin than the server.
app.use(cors({ exposeHeaders: ['Date'] }))

const limited = bodyLimit({ maxSize: 10_000_000, onError: () => throwHttpError('提交的内容过大', 413) })
// Uploads have no limit, because they are written to the disk and not kept in memory.
app.use((c, next) => (c.req.path === '/api/file' ? next() : limited(c, next)))

app.onError((error, c) => {
  if (error instanceof HttpError) return c.json({ Message: error.message }, error.status)
  if (error instanceof URIError) return c.json({ Message: '请求地址有误' }, 400)
  if (isDiskFull(error)) return c.json({ Message: '服务器磁盘空间不足，数据未保存' }, 507)
  // The phone has lost its signal: nobody reads the response.
  if ((error as NodeJS.ErrnoException).code === 'ECONNRESET') return c.body(null, 400)
  console.error(error)
  // The filter is nested too deeply.
  if (/call stack/.test(error.message)) return c.json({ Message: '提交的内容格式有误' }, 400)
  return c.json({ Message: '服务器错误' }, 500)
})

app.notFound(c => c.json({ Message: '请求的内容不存在' }, 404))

/**
 * Returns the address of the client. Behind a proxy, all connections have the proxy's. Each proxy adds the address that it sees to the end
 * of a header, whose beginning the client can make up.
 */
function clientAddress(c: Context): string | undefined {
  const proxies = Number(process.env.PROXIES ?? 0)
  const forwarded = proxies > 0 ? c.req.header('X-Forwarded-For')?.split(',').at(-proxies) : undefined
  return forwarded?.trim() ?? (c.env as Partial<HttpBindings> | undefined)?.incoming?.socket.remoteAddress
}

app.post('/api/home/login', async c => {
  const query = queryOf(c)
  return c.json(await logIn(query('name') ?? '', query('password') ?? '', query('deviceToken') ?? '', clientAddress(c)))
})

// Lets pages that were opened with a token check whether it is still valid.
app.post('/api/home/loginbytoken', async c => {
  const { Token } = await c.req.parseBody()
  return userOf(String(Token)) ? c.json({ Token }) : throwHttpError('登录已失效，请重新登录', 401)
})

app.get('/api/logout', c => {
  logOut(tokenOf(c))
  return c.json('已退出登录')
})

app.route('/', viewerRoutes)
app.route('/', fileRoutes)

app.all('/api/*', async c => {
  const user = requireUser(c)
  const { method, url } = c.req
  const { pathname, search } = new URL(url)
  const text = JSON.stringify(handleRequest({ user, method, path: pathname, query: queryOf(c), search, sent: await bodyOf(c) }) ?? null)
  // With a `Content-Length`, the middleware doesn't compress short responses, which would take longer than sending them.
  return c.body(text, 200, { 'Content-Type': 'application/json', 'Content-Length': String(Buffer.byteLength(text)) })
})
