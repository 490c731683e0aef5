import { mkdirSync, mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join, normalize } from 'node:path'
import { fileURLToPath } from 'node:url'
import { serve } from '@hono/node-server'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono } from 'hono'
import { build } from 'vite'

/**
 * Builds the viewer's test page and serves it on a free port, with the packages of a folder under `/models/`.
 * `npx tsx tests/viewer/serve.ts FOLDER` does the same by hand, and says where each package opens and where any other does.
 */
export async function serveViewer(models: string): Promise<{ url: string; close: () => void }> {
  const out = mkdtempSync(join(tmpdir(), 'viewer-'))
  const root = fileURLToPath(new URL('.', import.meta.url))
  await build({
    configFile: false,
    root,
    logLevel: 'warn',
    resolve: { alias: { '@': fileURLToPath(new URL('../../src', import.meta.url)) } },
    build: {
      outDir: out,
      emptyOutDir: true,
      target: 'es2022',
      chunkSizeWarningLimit: 1500,
      rolldownOptions: { input: ['index.html', 'open.html', 'scene.html'].map(name => join(root, name)) }
    }
  })

  // Packages that the page for developers sends lie apart from the folder's own.
  const sent = join(out, 'models')
  const app = new Hono()
    .put('/models/*', async c => {
      const file = join(sent, normalize(`/${decodeURI(c.req.path.slice('/models'.length))}`))
      mkdirSync(dirname(file), { recursive: true })
      writeFileSync(file, new Uint8Array(await c.req.arrayBuffer()))
      return c.body(null, 204)
    })
    .use('/models/*', serveStatic({ root: models, rewriteRequestPath: path => path.slice('/models'.length) }))
    .use('/Quenra/*', serveStatic({ root: models, rewriteRequestPath: path => path.slice('/Quenra/ExporterTools/output'.length) }))
    .use('/hybrid/*', serveStatic({ root: fileURLToPath(new URL('../../public', import.meta.url)) }))
    .use(serveStatic({ root: out }))

  return new Promise(done => {
    const server = serve({ fetch: app.fetch, hostname: '127.0.0.1', port: 0 }, ({ port }) =>
      done({
        url: `http://127.0.0.1:${port}/`,
        close() {
          server.close()
          rmSync(out, { recursive: true, force: true })
        }
      })
    )
  })
}

if (process.argv[1] === fileURLToPath(import.meta.url)) {
  const models = process.argv[2] ?? '.'
  const { url } = await serveViewer(models)
  console.log(`${url}open.html`)
  for (const name of readdirSync(models)) console.log(`${url}?model=/models/${name}/${name}.json`)
}
