import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { serve } from '@hono/node-server'
import { serveStatic } from '@hono/node-server/serve-static'
import vue from '@vitejs/plugin-vue'
import { Hono } from 'hono'
import { proxy } from 'hono/proxy'
import { build } from 'vite'
import { serveHostPages } from './hostPages'

const path = (name: string): string => fileURLToPath(new URL(name, import.meta.url))

/**
 * Builds the page around the desktop's controller and serves it on a free port, before a server of the app at `site`.
 * `npx tsx tests/desktop/serve.ts SITE` does the same by hand.
 */
export async function serveDesktop(site: string): Promise<{ url: string; close: () => void }> {
  const out = mkdtempSync(join(tmpdir(), 'desktop-'))
  await build({
    configFile: false,
    root: path('.'),
    publicDir: path('../../public'),
    plugins: [vue()],
    resolve: { alias: { '@': path('../../src') } },
    logLevel: 'warn',
    build: { outDir: out, copyPublicDir: false, assetsDir: 'desk', emptyOutDir: true, target: 'es2022', chunkSizeWarningLimit: 1500 }
  })
  const app = new Hono()
  serveHostPages(app)
  app
    .use(serveStatic({ root: out }))
    .all('*', c => proxy(new URL(c.req.url.slice(new URL(c.req.url).origin.length), site), { ...c.req, redirect: 'manual' }))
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

if (process.argv[1] === fileURLToPath(import.meta.url)) console.log((await serveDesktop(process.argv[2] ?? '')).url)
