/** Lists the api functions that the local server has no answer for: each is called once, on demo data of its own. */
import { mkdtempSync, readdirSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

const folder = mkdtempSync(join(tmpdir(), 'endpoints-'))
process.env.DB_FILE = join(folder, 'site.db')

const { app } = await import('../server/app')
const { logIn } = await import('../server/sessions')
const { projects } = await import('../server/people')
const { useSession } = await import('../src/utils/request')

let { Token } = logIn('admin', 'demo123', '')
useSession({ baseUrl: () => 'http://server', token: () => Token, expired: () => true })

let missing = ''
globalThis.fetch = async (...asked) => {
  const request = new Request(...asked)
  const answer = await app.fetch(request)
  if (answer.status === 501) missing = `${request.method} ${decodeURI(new URL(request.url).pathname)}`
  // Logging out is a function too.
  if (answer.status === 401) ({ Token } = logIn('admin', 'demo123', ''))
  return answer
}

const project = projects.all()[0]?.ID ?? ''
/** What stands in an address where no ID does. */
const words: Record<string, string> = {
  Url: 'ProjectSideStation',
  Pid: 'CostPro',
  DownUp: 'MoveUp',
  apiUrl: `/api/Pro/${project}/ProjectDynamic`
}

/** An argument with whatever a function may take from it, also from a record inside it: "ProjectBidStart.ID". */
function argument(keys: readonly string[] = []): object {
  const nested = Object.fromEntries(keys.filter(key => key.includes('.')).map(key => [key.split('.')[0], { ID: project }]))
  return new Proxy(nested, { get: (held, key) => (typeof key === 'string' ? (held[key] ?? words[key] ?? project) : undefined) })
}

type Api = ((...given: object[]) => Promise<unknown>) & { keys?: readonly string[] }

let functions = 0
let answered = 0
for (const file of readdirSync(new URL('../src/api', import.meta.url)).filter(
  name => /^\w+\.ts$/.test(name) && !/^(endpoint|crud)/.test(name)
)) {
  const module: Record<string, unknown> = await import(`../src/api/${file}`)
  for (const [name, call] of Object.entries(module)) {
    if (typeof call !== 'function') continue
    functions++
    missing = ''
    const given = argument((call as Api).keys)
    await (call as Api)(given, given, { quiet: true }).catch(() => {})
    if (missing) console.log(`${file.slice(0, -3)}.${name}  ${missing.replaceAll(project, '{ID}')}`)
    else answered++
  }
}
console.log(`${answered} of ${functions} api functions are answered`)
rmSync(folder, { recursive: true })
