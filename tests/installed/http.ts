/** Requests as Android's native layer sends them: see HttpRequestHandler.java and CapacitorHttpUrlConnection.java of @capacitor/android. */
import { request } from 'node:http'

export interface Response {
  status: number
  headers: Record<string, string>
  url: string
  body: Buffer
}

/** Sends a request, and follows redirects like `HttpURLConnection`: a redirected write becomes a read. */
export function connect(url: string, method = 'GET', headers: Record<string, string> = {}, body?: Buffer): Promise<Response> {
  return new Promise((done, fail) => {
    const call = request(url, { method, headers: { ...headers, ...(body && { 'Content-Length': String(body.length) }) } }, response => {
      const { statusCode: status = 0, headers: received } = response
      if (received.location && status < 304) {
        response.resume()
        return done(connect(new URL(received.location, url).href, method === 'HEAD' ? method : 'GET', headers))
      }
      const chunks: Buffer[] = []
      response.on('data', chunk => chunks.push(chunk)).on('error', fail)
      response.on('end', () =>
        done({
          status,
          url,
          body: Buffer.concat(chunks),
          headers: Object.fromEntries(Object.entries(received).map(([name, value]) => [name, String(value)]))
        })
      )
    })
    call.on('error', fail).end(body)
  })
}

export interface Part {
  type: 'string' | 'base64File'
  key: string
  value: string
  fileName?: string
  contentType?: string
}
/** On Android, `DataOutputStream.writeBytes` only keeps the lower byte of each character in the headers. */
export function writeForm(boundary: string, parts: Part[], encoding: BufferEncoding = 'latin1'): Buffer {
  const writeBytes = (text: string) => Buffer.from(text, encoding)
  const written = parts.flatMap(({ type, key, value, fileName, contentType }) =>
    type === 'string'
      ? [writeBytes(`--${boundary}\r\nContent-Disposition: form-data; name="${key}"\r\n\r\n`), Buffer.from(`${value}\r\n`)]
      : [
          writeBytes(`--${boundary}\r\nContent-Disposition: form-data; name="${key}"; filename="${fileName}"\r\n`),
          writeBytes(`Content-Type: ${contentType}\r\nContent-Transfer-Encoding: binary\r\n\r\n`),
          Buffer.from(value, 'base64'),
          Buffer.from('\r\n')
        ]
  )
  return Buffer.concat([...written, Buffer.from(`--${boundary}--\r\n`)])
}

export interface NativeRequest {
  url: string
  method: string
  headers: Record<string, string>
  data?: unknown
  dataType?: string
}

const header = (headers: Record<string, string>, wanted: string) =>
  Object.entries(headers).find(([name]) => name.toLowerCase() === wanted)?.[1] ?? ''

/** The plugin call `CapacitorHttp.request`. The app receives JSON parsed, and everything else as text. */
export async function requestNatively(
  { url, method, headers, data, dataType }: NativeRequest,
  encoding?: BufferEncoding,
  send = connect
): Promise<object> {
  const type = header(headers, 'content-type')
  const text = typeof data === 'string' ? data : JSON.stringify(data)
  const form = () => writeForm(/boundary=([^;]+)/.exec(type)?.[1] ?? '', data as Part[], encoding)
  const body = data === undefined || !type ? undefined : dataType === 'formData' ? form() : Buffer.from(text)
  const { body: content, ...response } = await send(url, method, headers, body)
  const received = String(content)
  const isJson = received && header(response.headers, 'content-type').includes('application/json')
  return { ...response, data: isJson ? JSON.parse(received) : received }
}
