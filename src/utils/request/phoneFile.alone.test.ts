/*
 * Runs `request` with the `phoneFile` adapter on a mocked transfer plugin, so the tests see the
 * result or error that a caller of `request` gets. Each test first decides how `uploadFile` ends.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { request, setSession } from '.'
import { phoneFile } from './phoneFile'

const video = new Blob(['0'], { type: 'video/mp4' })
vi.mock('@/runtime/media', () => ({ phonePath: () => 'file:///video.mp4' }))
/**
 * `vi.mock` is moved above the imports and its factory reads `phone`, hence `vi.hoisted`. The
 * adapter awaits `addListener` and calls `remove` on its result once the upload has ended.
 */
const phone = vi.hoisted(() => ({ uploadFile: vi.fn(), addListener: vi.fn(async () => ({ remove: async () => {} })) }))
vi.mock('@capacitor/file-transfer', () => ({ FileTransfer: phone }))

beforeEach(() => {
  phone.uploadFile.mockReset()
  setSession({ baseUrl: () => 'http://server', token: () => 'token', onExpired: () => true })
})
const send = (signal?: AbortSignal) => request({ url: '/api/File', method: 'POST', quiet: true, signal, adapter: phoneFile(video) })

test('a video is uploaded by its path on the phone, with the session token', async () => {
  phone.uploadFile.mockResolvedValue({ responseCode: '200', response: '{"FileID":"1"}' })
  expect(await send()).toEqual({ FileID: '1' })
  expect(phone.uploadFile).toHaveBeenCalledWith(
    expect.objectContaining({
      url: expect.stringContaining('http://server/api/File?'),
      path: 'file:///video.mp4',
      headers: { Authorization: 'Bearer token' }
    })
  )
})

// With `httpStatus`, the adapter attaches a response, whose `Message` becomes the error's text.
// Without `data` there is no response, so the status is undefined.
test.each([
  ['a rejected upload', { data: { httpStatus: 500, body: '{"Message":"磁盘已满"}' } }, { status: 500, message: '磁盘已满' }],
  ['a lost connection', { message: 'No network' }, { status: undefined, message: '请检查网络设置!' }]
])('%s fails with the same error as other requests', async (_, error, expected) => {
  phone.uploadFile.mockRejectedValue(error)
  await expect(send()).rejects.toMatchObject(expected)
})

test('an upload that the user removes no longer delays saving', async () => {
  phone.uploadFile.mockReturnValue(new Promise(() => {}))
  const abort = new AbortController()
  const sent = send(abort.signal)
  // The adapter awaits `addListener` first, so an abort without this wait could come before the
  // upload has started.
  await expect.poll(() => phone.uploadFile).toHaveBeenCalled()
  abort.abort()
  await expect(sent).rejects.toMatchObject({ name: 'CanceledError' })
})
