import { fileURLToPath } from 'node:url'
import { proxy } from 'hono/proxy'
import { type Served, serveBuilt } from '../built'
import { serveHostPages } from './hostPages'

/**
 * Builds and serves the test page of the desktop's controller, with the app's server at `site`.
 * `npx tsx tests/desktop/serve.ts SITE` serves it for developers.
 */
export const serveDesktop = (site: string): Promise<Served> =>
  serveBuilt({
    name: 'desktop',
    publicDir: fileURLToPath(new URL('../../public', import.meta.url)),
    build: { copyPublicDir: false, assetsDir: 'desk' },
    more(app) {
      serveHostPages(app)
      return app.notFound(c => {
        const { origin } = new URL(c.req.url)
        return proxy(new URL(c.req.url.slice(origin.length), site), { ...c.req, redirect: 'manual' })
      })
    }
  })

if (process.argv[1] === fileURLToPath(import.meta.url)) console.log((await serveDesktop(process.argv[2] ?? '')).url)
