import { mkdirSync, readdirSync, writeFileSync } from 'node:fs'
import { dirname, join, normalize } from 'node:path'
import { fileURLToPath } from 'node:url'
import { serveStatic } from '@hono/node-server/serve-static'
import { type Served, serveBuilt } from '../built'

const path = (name: string): string => fileURLToPath(new URL(name, import.meta.url))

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
          const file = join(sent, normalize(`/${decodeURI(c.req.path.slice('/models'.length))}`))
          mkdirSync(dirname(file), { recursive: true })
          writeFileSync(file, new Uint8Array(await c.req.arrayBuffer()))
          return c.body(null, 204)
        })
        .use('/models/*', serveStatic({ root: models, rewriteRequestPath: path => path.slice('/models'.length) }))
        .use('/Quenra/*', serveStatic({ root: models, rewriteRequestPath: path => path.slice('/Quenra/ExporterTools/output'.length) }))
        .use('/hybrid/*', serveStatic({ root: path('../../public') }))
    }
  })

if (process.argv[1] === fileURLToPath(import.meta.url)) {
  const models = process.argv[2] ?? '.'
  const { url } = await serveViewer(models)
  console.log(`${url}open.html`)
  for (const name of readdirSync(models)) console.log(`${url}?model=/models/${name}/${name}.json`)
}
