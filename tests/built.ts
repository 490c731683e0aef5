/** Builds and serves pages that only tests and developers open. */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { serve } from '@hono/node-server'
import { serveStatic } from '@hono/node-server/serve-static'
import vue from '@vitejs/plugin-vue'
import { Hono } from 'hono'
import { type BuildEnvironmentOptions, build } from 'vite'

interface Built {
  /** The folder of the page in `tests`. */
  name: string
  /** A folder with files that are served unchanged. */
  publicDir?: string
  build?: BuildEnvironmentOptions
  /** Adds endpoints for the page. Its built files are in `out`. */
  more?(app: Hono, out: string): Hono
}
export interface Served {
  url: string
  close(): void
}

const path = (name: string): string => fileURLToPath(new URL(name, import.meta.url))

export async function serveBuilt({ name, publicDir, build: settings, more = app => app }: Built): Promise<Served> {
  const out = mkdtempSync(join(tmpdir(), `${name}-`))
  await build({
    configFile: false,
    root: path(name),
    publicDir: publicDir ?? false,
    plugins: [vue()],
    resolve: { alias: { '@': path('../src') } },
    logLevel: 'warn',
    build: { outDir: out, emptyOutDir: true, target: 'es2022', chunkSizeWarningLimit: 1500, ...settings }
  })
  const app = more(new Hono(), out).use(serveStatic({ root: out }))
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
