import { mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { dirname, join, normalize } from 'node:path'
import { fileURLToPath } from 'node:url'
import { serveStatic } from '@hono/node-server/serve-static'
import type { MiddlewareHandler } from 'hono'
import { type Served, serveBuilt } from '../built'

const path = (name: string): string => fileURLToPath(new URL(name, import.meta.url))

/** Returns the file of a URL below `start`. Its name may contain any character, such as "1#楼". */
const fileIn = (folder: string, start: string, url: string): string =>
  join(folder, normalize(`/${decodeURIComponent(new URL(url).pathname.slice(start.length))}`))

const serveFolder =
  (folder: string, start: string): MiddlewareHandler =>
  async (c, next) => {
    const file = fileIn(folder, start, c.req.url)
    return statSync(file, { throwIfNoEntry: false })?.isFile() ? c.body(new Uint8Array(readFileSync(file))) : next()
  }

/**
 * The viewer's test page, with the packages of a folder under `/models/`.
 * `npx tsx tests/viewer/serve.ts FOLDER` serves it for developers, and prints the URL of each package and of a page that opens others.
 */
export const serveViewer = (models: string): Promise<Served> =>
  serveBuilt({
    name: 'viewer',
    build: { rolldownOptions: { input: ['index.html', 'open.html', 'scene.html'].map(path) } },
    more(app, out) {
      // Uploaded packages are stored outside the given folder.
      const sent = join(out, 'models')
      return app
        .put('/models/*', async c => {
          const file = fileIn(sent, '/models', c.req.url)
          mkdirSync(dirname(file), { recursive: true })
          writeFileSync(file, new Uint8Array(await c.req.arrayBuffer()))
          return c.body(null, 204)
        })
        .use('/models/*', serveFolder(models, '/models'))
        .use('/models/*', serveFolder(sent, '/models'))
        .use('/Quenra/*', serveFolder(models, '/Quenra/ExporterTools/output'))
        .use('/hybrid/*', serveStatic({ root: path('../../public') }))
    }
  })

if (process.argv[1] === fileURLToPath(import.meta.url)) {
  const models = process.argv[2] ?? '.'
  const { url } = await serveViewer(models)
  console.log(`${url}open.html`)
  for (const name of readdirSync(models).map(encodeURIComponent)) {
    console.log(`${url}?model=${encodeURIComponent(`/models/${name}/${name}.json`)}`)
  }
}
