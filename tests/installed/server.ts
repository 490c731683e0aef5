/** The server of an organisation: it sends no CORS headers, so web pages of another origin can't read its responses. */
import { serve } from '@hono/node-server'
import { site } from '../../server/site'

async function fetch(request: Request): Promise<Response> {
  const response = await site.fetch(request)
  response.headers.delete('Access-Control-Allow-Origin')
  return response
}

serve({ fetch, hostname: process.env.HOST, port: 0 }, ({ port }) => console.log(`http://${process.env.HOST}:${port} `))
