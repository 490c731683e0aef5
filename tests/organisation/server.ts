/**
 * An organisation's own server, which knows nothing of what docs/servers.md calls optional. It sends `null` for empty fields, and an empty
 * response where there is no record.
 */
import { serve } from '@hono/node-server'
import { site } from '../../server/site'

/**
 * These names are removed wherever they occur: as fields of a request or response, at any depth,
 * and as query parameters.
 */
const optionalFields = new Set([
  ...['ClientKey', 'Revision', 'BaseRevision', 'SeenState', 'Neighbour_ID', 'Seen_ID', 'Added', 'Removed', 'DeductionAmount'],
  ...['TableNames', 'MorningIn', 'MorningOut', 'AfternoonIn', 'AfternoonOut']
])
const optionalEndpoints = /^(POST \S+\/ProjectCloudMeeting|DELETE \S+\/ProjectBidStart\/[^/]+)$/i

/**
 * Used by `JSON.parse` as its reviver, where returning undefined deletes the field.
 */
const withoutOptional = (field: string, value: unknown): unknown => (optionalFields.has(field) ? undefined : value)
/**
 * 0 and false are values, and aren't empty.
 */
const isEmpty = (value: unknown): boolean => value === '' || (Array.isArray(value) && !value.length)
/** The response itself has no field name, and stays a list. */
const asSent = (field: string, value: unknown): unknown => (field && isEmpty(value) ? null : withoutOptional(field, value))

async function fetch(request: Request): Promise<Response> {
  const url = new URL(request.url)
  if (!url.pathname.startsWith('/api/')) return site.fetch(request)
  if (optionalEndpoints.test(`${request.method} ${url.pathname}`)) return Response.json({ Message: '请求的内容不存在' }, { status: 404 })

  for (const name of optionalFields) url.searchParams.delete(name)
  const { method, headers } = request
  // Without this header the site has no reason to compress its response, which is read as text
  // below.
  headers.delete('Accept-Encoding')
  const isJson = headers.get('Content-Type')?.includes('json')
  const text = isJson ? await request.text() : ''
  // A body that isn't JSON, such as an upload, is passed on as a stream, for which `duplex` is
  // required.
  const body = text ? JSON.stringify(JSON.parse(text, withoutOptional)) : request.body
  const response = await site.fetch(new Request(url, { method, headers, body, duplex: 'half' } as RequestInit))
  if (!response.ok || !response.headers.get('Content-Type')?.includes('json')) return response
  const answer: unknown = JSON.parse(await response.text(), asSent)
  // An empty body stands for a missing record, while an empty list is still sent as `[]`.
  return answer === null || answer === '' ? new Response() : Response.json(answer)
}

// With port 0 the system picks a free port, so the address is only known, and printed, once the
// server listens.
serve({ fetch, hostname: process.env.HOST, port: 0 }, ({ port }) => console.log(`http://${process.env.HOST}:${port} `))
