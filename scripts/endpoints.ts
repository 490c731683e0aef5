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

/** The last request. */
let asked: { address: string; isThere: boolean } | undefined
globalThis.fetch = async (...given) => {
  const request = new Request(...given)
  const answer = await app.fetch(request)
  asked = { address: `${request.method} ${decodeURI(new URL(request.url).pathname)}`, isThere: answer.status !== 501 }
  // Logging out is a function too.
  if (answer.status === 401) ({ Token } = logIn('admin', 'demo123', ''))
  return answer
}

const project = projects.all()[0]?.ID ?? ''
/** What stands in an address where no ID does. */
const words = new Map<string | symbol, string>([
  ['Url', 'ProjectSideStation'],
  ['list', 'ProjectContract'],
  ['Pid', 'CostPro'],
  ['DownUp', 'MoveUp'],
  ['CheckDate', '2026-03-05 10:00:00'],
  ['apiUrl', `/api/Pro/${project}/ProjectDynamic`]
])
/** Whatever a function may take: an ID, and a record with all fields, each of which is the same again. */
const anything: object = new Proxy(
  {},
  {
    get(_, key) {
      if (key === Symbol.toPrimitive) return () => project
      return typeof key === 'symbol' ? undefined : (words.get(key) ?? anything)
    }
  }
)

type Api = (...given: object[]) => Promise<unknown>

/** Calls a function; answers what it has asked. Some take lists. */
async function call(api: Api): Promise<typeof asked> {
  asked = undefined
  for (const given of [
    [anything, anything],
    [anything, [project]]
  ])
    try {
      if (!asked) await api(...given, { quiet: true })
    } catch {
      // What the server thinks of such an argument doesn't matter.
    }
  return asked
}

/** A file is sent by its own address. */
const others = ['endpoint.ts', 'crud.ts', 'upload.ts']
const files = readdirSync(new URL('../src/api', import.meta.url)).filter(name => /^\w+\.ts$/.test(name) && !others.includes(name))
let functions = 0
let missing = 0
for (const file of files) {
  const module: Record<string, unknown> = await import(`../src/api/${file}`)
  for (const [name, api] of Object.entries(module)) {
    if (typeof api !== 'function') continue
    functions++
    const answer = await call(api as Api)
    if (answer?.isThere) continue
    missing++
    console.log(`${file.slice(0, -3)}.${name}  ${answer?.address.replaceAll(project, '{ID}') ?? 'could not be called'}`)
  }
}
console.log(`${functions - missing} of ${functions} api functions are answered`)
rmSync(folder, { recursive: true })
