/*
 * Starts a server, logs in one user and checks over HTTP how files are stored and served: scaling,
 * ranges, download headers, watermarks and avatars. The setup uploads one red photo of 400 by 300
 * pixels, and the expected sizes in the tests follow from these dimensions. Uploads and changes go
 * through the logged-in caller, while files are read back with the plain fetch of the server. The
 * avatar test changes the record of the shared user, so a test that relies on that avatar has to
 * set it itself.
 */
import { rmSync } from 'node:fs'
import { dirname, join } from 'node:path'
import sharp from 'sharp'
import { beforeAll, expect, test } from 'vitest'
import { type Caller, startServer } from './testing'

interface Stored {
  FileID: string
  FileName: string
  Suffix: string
  Length: number
}

let site: Caller
let fetch: Awaited<ReturnType<typeof startServer>>['fetch']
let photo: Stored

const picture = (width: number, height: number, background: string) =>
  sharp({ create: { width, height, channels: 3, background } })
    .jpeg()
    .toBuffer()

async function upload(name: string, type: string, content: Uint8Array<ArrayBuffer> | string): Promise<Stored> {
  const form = new FormData()
  form.set('file', new File([content], name, { type }))
  return (await site.call<Stored>('POST', '/api/File', form)).data
}

beforeAll(async () => {
  const server = await startServer()
  fetch = server.fetch
  site = await server.logIn('site')
  photo = await upload('基坑.东侧.jpg', 'image/jpeg', new Uint8Array(await picture(400, 300, 'red')))
})

/**
 * Measures the bytes that were actually delivered, so it works for the original JPEG as well as
 * for a WebP copy.
 */
const sizeOf = async (address: string) => {
  const { width, height } = await sharp(await (await fetch(address)).arrayBuffer()).metadata()
  return [width, height]
}

test('images load without a token, in the requested size', async () => {
  // Only the last dot separates the suffix, so the dot inside the name stays in FileName.
  expect(photo).toMatchObject({ FileName: '基坑.东侧', Suffix: '.jpg', Length: expect.any(Number) })
  const address = `/api/file/${photo.FileID}`
  expect((await (await fetch(address)).arrayBuffer()).byteLength).toBe(photo.Length)
  // Without needCut the picture is fitted into the square: 400 by 300 shrinks by 0.3 to 120 by 90.
  expect(await sizeOf(`${address}?width=120&height=120`)).toEqual([120, 90])
  expect(await sizeOf(`${address}?needCut=true&width=120&height=120`)).toEqual([120, 120])
  // Another size gets the next larger copy, so that requests can't fill the disk.
  expect(await sizeOf(`${address}?needCut=true&width=101&height=90`)).toEqual([120, 120])
  // No listed size is 5000 wide, so the original is sent.
  expect(await sizeOf(`${address}?width=5000`)).toEqual([400, 300])
  expect(await sizeOf(`${address}?isArt=true&width=120`)).toEqual([400, 300])
  expect((await fetch('/api/File/00000000-0000-0000-0000-000000000000')).status).toBe(404)
  const lost = await upload('x.txt', 'text/plain', 'x')
  // Removes only the content and keeps the record, so the 404 comes from the missing file on disk
  // and not from the lookup of the ID.
  rmSync(join(dirname(process.env.DB_FILE ?? ''), 'files', lost.FileID))
  expect((await fetch(`/api/File/${lost.FileID}`)).status).toBe(404)
})

test('a range request returns exactly this part of the file, and fails beyond its end', async () => {
  const { FileID } = await upload('x.txt', 'text/plain', 'hello world')
  const part = async (range: string) => {
    const answer = await fetch(`/api/File/${FileID}`, { headers: { Range: `bytes=${range}` } })
    return answer.ok ? answer.text() : answer.status
  }
  // The text has 11 bytes, at positions 0 to 10. "-5" starts at 6, "-50" is cut to the whole file,
  // and the end of "6-50" is cut to 10. "11-" already starts behind the last byte.
  expect(await Promise.all(['0-3', '6-', '-5', '-50', '6-50', '11-', '50-60'].map(part))).toEqual([
    ...['hell', 'world', 'world', 'hello world', 'world'],
    ...[416, 416]
  ])
})

test('an uploaded HTML page is downloaded under the name that the user sees, so its scripts never run in the app', async () => {
  const { FileID } = await upload('x.html', 'text/html', '<script>alert(1)</script>')
  const { headers } = await fetch(`/api/File/${FileID}?filename=${encodeURIComponent('首页.html')}`)
  expect(headers.get('Content-Type')).toBe('application/octet-stream')
  expect(headers.get('Content-Disposition')).toBe(`attachment; filename*=UTF-8''${encodeURIComponent('首页.html')}`)
})

test('a watermark is added to a copy of the photo, over its corner or below it', async () => {
  const stamp = await upload('水印.jpg', 'image/jpeg', new Uint8Array(await picture(200, 50, 'blue')))
  const stampWith = async (num: number) => {
    const { data } = await site.call<Stored[]>('POST', '/api/File/ImageWaterMark', { Watermarking: [stamp], Original: [photo], num })
    return `/api/File/${data[0]?.FileID}`
  }
  expect(await sizeOf(await stampWith(0))).toEqual([400, 300])
  // Below the photo the stamp may fill 400 by 120. At 200 by 50 it doubles to 400 by 100, which
  // adds 100 rows to the 300.
  expect(await sizeOf(await stampWith(1))).toEqual([400, 400])
  expect((await site.call('POST', '/api/File/ImageWaterMark', { Original: [photo], num: 0 })).status).toBe(400)
  // The type claims a JPEG, but the content can't be decoded, which has to end as a 400 and not as
  // a server error.
  const broken = { Watermarking: [stamp], Original: [await upload('x.jpg', 'image/jpeg', 'x')], num: 0 }
  expect((await site.call('POST', '/api/File/ImageWaterMark', broken)).status).toBe(400)
})

test('a drawing that is named like a photo is not rendered', async () => {
  const drawing = '<svg xmlns="http://www.w3.org/2000/svg" width="400" height="300"><rect width="400" height="300"/></svg>'
  const { FileID } = await upload('x.png', 'image/png', drawing)
  // Scaling fails because the SVG loader is blocked, and the request falls back to the unchanged
  // original.
  expect(await (await fetch(`/api/File/${FileID}?width=120&height=120`)).text()).toBe(drawing)
})

test('an avatar changes with the record of its user', async () => {
  const address = `/api/User/${site.UserID}/GetAvatar?width=60&height=60`
  await site.call('PUT', `/api/User/${site.UserID}`, { Avatar: JSON.stringify([photo]) })
  expect(await sizeOf(address)).toEqual([60, 45])
  await site.call('PUT', `/api/User/${site.UserID}`, { Avatar: '[]' })
  expect((await fetch(address)).status).toBe(204)
  // This entry has no FileID, so it counts as a picture whose file can't be found: 404 instead of
  // the 204 for an empty list.
  await site.call('PUT', `/api/User/${site.UserID}`, { Avatar: '[{"Name":"照片"}]' })
  expect((await fetch(address)).status).toBe(404)
})

test('a file with an invalid type is downloaded, and an image is served in a sandbox', async () => {
  // The comma makes the type invalid, so it is stored as application/octet-stream.
  const { FileID } = await upload('x.png', 'image/png, text/html', '<script>alert(1)</script>')
  expect((await fetch(`/api/File/${FileID}`)).headers.get('Content-Type')).toBe('application/octet-stream')
  const { headers } = await fetch(`/api/File/${photo.FileID}`)
  expect([headers.get('Content-Type'), headers.get('Content-Security-Policy')]).toEqual(['image/jpeg', expect.stringMatching(/^sandbox;/)])
})
