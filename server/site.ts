/** Serves the API and the built app. */
import { Hono } from 'hono'
import { compress } from 'hono/compress'
import { app, serves } from './app'
import { staticFiles } from './staticFiles'

/** The names of built files contain a hash of their content, so they can be cached forever. HTML files, which refer to them, can't. */
const cacheControl = (path: string): string => {
  if (path.includes('/assets/')) return 'public, max-age=31536000, immutable'
  // The path of a compressed file ends in ".html.br".
  return /\.html(\.\w+)?$/.test(path) ? 'no-cache' : ''
}

export const site = new Hono()
  .use(compress())
  .use(async (c, next) => (serves(c.req.path) ? app.fetch(c.req.raw, c.env) : next()))
  .use(staticFiles({ root: process.env.DIST ?? './dist', precompressed: true }, cacheControl))
