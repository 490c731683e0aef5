import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { serve } from '@hono/node-server'
import { serveStatic } from '@hono/node-server/serve-static'
import vue from '@vitejs/plugin-vue'
import { Hono } from 'hono'
import { build } from 'vite'

const path = (name: string): string => fileURLToPath(new URL(name, import.meta.url))

/** Builds the page of all fields and serves it on a free port. `npx tsx tests/forms/serve.ts` does the same by hand. */
export async function serveForms(): Promise<{ url: string; close: () => void }> {
  const out = mkdtempSync(join(tmpdir(), 'forms-'))
  await build({
    configFile: false,
    root: path('.'),
    publicDir: path('../../public'),
    plugins: [vue()],
    resolve: { alias: { '@': path('../../src') } },
    logLevel: 'warn',
    build: { outDir: out, emptyOutDir: true, target: 'es2022', chunkSizeWarningLimit: 1500 }
  })
  const app = new Hono().use(serveStatic({ root: out }))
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

if (process.argv[1] === fileURLToPath(import.meta.url)) console.log((await serveForms()).url)
