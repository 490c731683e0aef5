/**
 * The server of an organisation: it sends no CORS headers, so web pages of another origin can't read its responses. Only those that the
 * page sends in place of the phone have them: see android.ts.
 */
import { serve } from '@hono/node-server'
import { site } from '../../server/site'

async function fetch(request: Request): Promise<Response> {
  const response = await site.fetch(request)
  const isNative = /x-native/i.test(request.headers.get('Access-Control-Request-Headers') ?? '') || request.headers.has('X-Native')
  if (!isNative) response.headers.delete('Access-Control-Allow-Origin')
  return response
}

serve({ fetch, hostname: process.env.HOST, port: 0 }, ({ port }) => console.log(`http://${process.env.HOST}:${port} `))
