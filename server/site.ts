/** The server together with the built app. */
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono } from 'hono'
import { compress } from 'hono/compress'
import { app, serves } from './app'

export const site = new Hono()
  .use(compress())
  .use(async (c, next) => (serves(c.req.path) ? app.fetch(c.req.raw, c.env) : next()))
  .use(
    serveStatic({
      root: process.env.DIST ?? './dist',
      precompressed: true,
      // Their names change with what is in them.
      onFound(path, c) {
        if (path.includes('/assets/')) c.header('Cache-Control', 'public, max-age=31536000, immutable')
      }
    })
  )
