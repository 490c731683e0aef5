/** The server's addresses: the API, files, and the static files that the app's pages read. */
import { type Context, Hono } from 'hono'
import { cors } from 'hono/cors'
import type { Call } from './area'
import { now } from './clock'
import { answer } from './dispatch'
import { FilterError } from './filter'
import { organisationsOf, type User, users } from './people'
import { Refusal, refuse } from './refusal'
import { seed } from './seeds'
import { logIn, logOut, userOf } from './sessions'

if (!users.all().length) seed()

/** Whether an address belongs to this server, and not to the app's own files. */
export const serves = (url = ''): boolean => /^\/(api|config|fonts|dozuziz)\//i.test(url)

export const app = new Hono()
app.use(cors())

app.onError((error, c) => {
  if (error instanceof Refusal) return c.json({ Message: error.message }, error.status)
  if (error instanceof FilterError) return c.json({ Message: error.message }, 400)
  console.error(error)
  return c.json({ Message: '服务器错误' }, 500)
})

const tokenOf = (c: Context): string => /^Bearer (.+)$/i.exec(c.req.header('Authorization') ?? '')?.[1] ?? ''
const loggedIn = (c: Context): User => userOf(tokenOf(c)) ?? refuse('登录已失效，请重新登录', 401)

function queryOf(c: Context): Call['query'] {
  const pairs = Object.entries(c.req.queries())
  return name => {
    const wanted = name.toLowerCase()
    const values = pairs.filter(([key]) => key.toLowerCase() === wanted).flatMap(([, value]) => value)
    return values.length ? values.join(',') : undefined
  }
}

async function bodyOf(c: Context): Promise<unknown> {
  if (c.req.method === 'GET') return undefined
  if (/form/.test(c.req.header('Content-Type') ?? '')) return c.req.parseBody()
  const text = await c.req.text()
  try {
    return text ? JSON.parse(text) : undefined
  } catch {
    return refuse('提交的内容格式有误')
  }
}

app.post('/api/Home/Login', c => {
  const { name = '', password = '', deviceToken = '' } = c.req.query()
  const { user, token } = logIn(name, password, deviceToken)
  const organisations = organisationsOf(user)
  users.update(user.ID, { LastLoginTime: now() })
  return c.json({ ...user, UserID: user.ID, Token: token, Organizations: organisations, OrzID: organisations[0]?.ID })
})

app.get('/api/Logout', c => {
  logOut(tokenOf(c))
  return c.json('已退出登录')
})

app.all('/api/*', async c => {
  const user = loggedIn(c)
  const sent = await bodyOf(c)
  return c.json((answer({ user, method: c.req.method, path: decodeURIComponent(c.req.path), query: queryOf(c), sent }) ?? null) as object)
})
