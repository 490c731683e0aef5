/*
 * Sends hand-built multipart forms to `readUpload` in pieces of a chosen size, then collects the
 * streamed content to compare it with what was sent.
 */
import { ReadableStream } from 'node:stream/web'
import { expect, test } from 'vitest'
import { readUpload } from './multipart'

const head = 'Content-Disposition: form-data; name='
/**
 * The value of "note" imitates a file name followed by a blank line. It must not count, because a
 * part's headers end at its first blank line.
 */
const form = (content: string, end = '\r\n--=b1--\r\n') =>
  `--=b1\r\n${head}"note"\r\n\r\nfilename="no"\r\n\r\n\r\n--=b1\r\n${head}"file"; filename="a%22基坑.txt"\r\nContent-Type: text/plain\r\n\r\n${content}${end}`

/** Returns a request whose body arrives in pieces of this size. */
function createRequest(text: string, size: number): Request {
  const bytes = Buffer.from(text)
  const pieces = Array.from({ length: Math.ceil(bytes.length / size) }, (_, i) => bytes.subarray(i * size, (i + 1) * size))
  const headers = { 'Content-Type': 'multipart/form-data; boundary="=b1"' }
  return new Request('http://server', {
    method: 'POST',
    headers,
    body: ReadableStream.from(pieces) as BodyInit,
    duplex: 'half'
  } as RequestInit)
}
async function read(request: Request) {
  const { content, ...about } = (await readUpload(request)) ?? {}
  const pieces: Uint8Array[] = []
  for await (const piece of content ?? []) pieces.push(piece)
  return { ...about, text: Buffer.concat(pieces).toString() }
}

test.each([1, 7, 64, 10_000])('a file is received completely in chunks of %i bytes', async size => {
  // Contains near misses of the boundary "\r\n--=b1", the last one directly before the real
  // boundary. All of them must stay in the content, wherever the pieces are cut.
  const text = '一\r\n--=b\r\n--=b2\r\n\r\n--=b'
  expect(await read(createRequest(form(text), size))).toEqual({ name: 'a"基坑.txt', type: 'text/plain', text })
  expect(await read(createRequest(form(''), size))).toMatchObject({ text: '' })
})

test('an incomplete upload is rejected', async () => {
  // `readUpload` itself resolves once it has the headers; the error comes only while the content
  // is read.
  await expect(read(createRequest(form('first half', ''), 16))).rejects.toThrow('文件没有传完，请重试')
  expect(await readUpload(createRequest(`--=b1\r\n${head}"note"\r\n\r\nx\r\n--=b1--\r\n`, 16))).toBeUndefined()
})
