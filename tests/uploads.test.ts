/*
 * Tests how the form at /uploads handles photos, documents, signatures, voice notes and avatars,
 * including uploads that stall or fail. open() intercepts the requests to the API, so that a test
 * decides when and how an upload is answered, often by keeping the answer in a variable and
 * sending it later. The files that arrive are examined through readUpload. What the form holds is
 * read back through readSaved, which parses the JSON that the page prints.
 */
import type { Page, Request, Route } from 'playwright-core'
import sharp from 'sharp'
import { describe, expect, test } from 'vitest'
import { agree, lockAndUnlock } from './browser'
import { openGallery } from './gallery'

/**
 * The pixels are 400 × 200, but orientation 6 tells viewers to turn them by a quarter, so the
 * upright picture is 200 × 400. The bytes are a JPEG whatever the extension in the name says.
 */
const picture = (name: string, color = 'teal') =>
  sharp({ create: { width: 400, height: 200, channels: 3, background: color } })
    .jpeg()
    .withMetadata({ orientation: 6 })
    .toBuffer()
    .then(buffer => ({ name, mimeType: 'image/jpeg', buffer }))

/** Returns the name and the bytes of the file in an upload request. */
function readUpload(request: Request) {
  // A request without a body gives an empty buffer, and then an empty name and no bytes, instead
  // of an exception.
  const body = request.postDataBuffer() ?? Buffer.alloc(0)
  // An empty line ends the headers of the first part of the multipart body; the 4 skips its two
  // line breaks.
  const start = body.indexOf('\r\n\r\n') + 4
  const name = /filename="([^"]+)"/.exec(body.subarray(0, start).toString())?.[1] ?? ''
  // The last boundary ends the file. Searching from the end matters, because the bytes of a
  // picture may contain the same sequence.
  return { name, bytes: body.subarray(start, body.lastIndexOf('\r\n--')) }
}
const record = (name: string) => ({ FileID: `id-${name}`, FileName: name, Suffix: '.jpg', Length: 1 })
/**
 * Echoes the uploaded name in the record, so that the saved lists show which files arrived and in
 * what order.
 */
const respondWithRecord = (route: Route) => route.fulfill({ json: record(readUpload(route.request()).name) })

/**
 * POST requests go to the handler of the test and other API requests get a 404. A handler that
 * returns without answering its route leaves the upload pending.
 */
const open = (upload: (route: Route) => unknown): Promise<Page> =>
  openGallery('/uploads', page =>
    page.route(
      url => url.pathname.startsWith('/api/'),
      route => (route.request().method() === 'POST' ? upload(route) : route.fulfill({ status: 404 }))
    )
  )
const field = (page: Page, label: string) => page.locator('.van-field', { has: page.getByText(label, { exact: true }) })
/**
 * The wait for the file chooser is started before the taps that open it, or the event could be
 * missed. Promise.all keeps the pictures in the order of the names.
 */
async function takePhotos(page: Page, ...names: string[]) {
  const chosen = page.waitForEvent('filechooser')
  await field(page, '添加水印图片').getByRole('button', { name: '添加' }).tap()
  await page.getByText('从相册选择').tap()
  await (await chosen).setFiles(await Promise.all(names.map(name => picture(name))))
}
/**
 * The entry may be empty until the first upload has ended, which is why some callers add || [].
 */
const readSaved = async (page: Page, code: string) => JSON.parse((await page.locator('pre').textContent()) ?? '')[code]
const names = (files: { FileName: string }[]) => files.map(({ FileName }) => FileName)
/**
 * The photo field has a button with the same name, so the last match on the page is taken.
 */
const save = (page: Page) => page.getByRole('button', { name: '添加', exact: true }).last().tap()

describe('photos', () => {
  test('keep the order in which they were selected, and saving waits for all uploads', async () => {
    // Holds back the answer for the first photo until the test calls it, so that the other two
    // finish earlier.
    let answerFirst: (() => void) | undefined
    const page = await open(route => {
      // The photos are selected as .png, but their uploads are named .jpg.
      if (readUpload(route.request()).name !== '1.jpg') return respondWithRecord(route)
      answerFirst = () => respondWithRecord(route)
    })
    await takePhotos(page, '1.png', '2.png', '3.png')
    // The finished photos are already listed while the first is pending; it has to take its place
    // in front of them later.
    await expect.poll(async () => names((await readSaved(page, 'fileList')) || [])).toEqual(['2.jpg', '3.jpg'])

    await save(page)
    await page.getByText('上传中...').waitFor()
    answerFirst?.()
    await page.getByText('可以提交').waitFor()
    expect(names(await readSaved(page, 'fileList'))).toEqual(['1.jpg', '2.jpg', '3.jpg'])

    // Index 1 is the second photo, 2.jpg.
    await field(page, '添加水印图片').getByRole('button', { name: '删除' }).nth(1).tap()
    await agree(page)
    await expect.poll(async () => names(await readSaved(page, 'fileList'))).toEqual(['1.jpg', '3.jpg'])
  })

  test('are uploaded upright, as a JPEG', async () => {
    let file: ReturnType<typeof readUpload> | undefined
    const page = await open(route => {
      file = readUpload(route.request())
      return respondWithRecord(route)
    })
    await takePhotos(page, '现场.png')
    await expect.poll(() => file?.name).toBe('现场.jpg')
    // Width and height have changed places compared with the stored 400 × 200, so the rotation was
    // applied to the pixels themselves.
    expect(await sharp(file?.bytes).metadata()).toMatchObject({ format: 'jpeg', width: 200, height: 400 })
  })

  // The last column tells whether the server refused the file. After a refusal saving shows an
  // error and the user has to tap the photo; after a lost connection or an expired session saving
  // sends it again by itself.
  test.each([
    ['a refusal', (route: Route) => route.fulfill({ status: 500, json: { Message: '磁盘已满' } }), true],
    ['a lost connection, and saving sends them', (route: Route) => route.abort(), false],
    ['an expired session, and saving sends them', (route: Route) => route.fulfill({ status: 401, json: {} }), false]
  ])('survive %s', async (_, refuse, isRefused) => {
    let refused = 0
    // The counter only advances for 2.jpg, since && stops at other names. Its first upload finds 0
    // and is refused; the next finds 1 and succeeds.
    const page = await open(route =>
      readUpload(route.request()).name === '2.jpg' && refused++ === 0 ? refuse(route) : respondWithRecord(route)
    )
    await takePhotos(page, '1.png', '2.png')
    const again = field(page, '添加水印图片').getByRole('button', { name: '上传失败' })
    await again.waitFor()
    await save(page)
    if (isRefused) {
      await page.locator('.van-field__error-message', { hasText: '1个文件上传失败，请重试或删除' }).waitFor()
      await again.tap()
      await expect.poll(async () => names(await readSaved(page, 'fileList'))).toEqual(['1.jpg', '2.jpg'])
      await save(page)
    }
    await page.getByText('可以提交').waitFor()
    expect(names(await readSaved(page, 'fileList'))).toEqual(['1.jpg', '2.jpg'])
  })

  test('whose upload lost the connection are uploaded again when it is back', async () => {
    let connected = false
    const page = await open(route => (connected ? respondWithRecord(route) : route.abort()))
    await takePhotos(page, '1.png', '2.png')
    // Index 1 exists once both photos have failed, so neither is still on its first attempt when
    // the connection returns.
    await field(page, '添加水印图片').getByRole('button', { name: '上传失败' }).nth(1).waitFor()
    await page.context().setOffline(true)
    // Set while the page is offline, so that uploads started by the return of the connection are
    // answered.
    connected = true
    await page.context().setOffline(false)
    await expect.poll(async () => names(await readSaved(page, 'fileList'))).toEqual(['1.jpg', '2.jpg'])
  })

  test('that a phone has cut off in the background are uploaded again when the user comes back', async () => {
    const cutOff: Route[] = []
    // push returns a length that nobody needs; what counts is that the first route is stored
    // unanswered and later ones succeed.
    const page = await open(route => (cutOff.length ? respondWithRecord(route) : cutOff.push(route)))
    await takePhotos(page, '1.png')
    await expect.poll(() => cutOff.length).toBe(1)
    // The order matters: the user is back before the page learns that the upload has failed, so a
    // retry made just at the return would come too early.
    await lockAndUnlock(page)
    // The app was suspended, and only hears of it now.
    await cutOff[0]?.abort()
    await expect.poll(async () => names(await readSaved(page, 'fileList'))).toEqual(['1.jpg'])
  })

  test('that the user uploads again also delay saving', async () => {
    const answers: (() => unknown)[] = []
    let connected = false
    // Uploads of 1.jpg are held back from the start. 2.jpg fails until connected is set, and its
    // next attempt is then held back too.
    const page = await open(route =>
      readUpload(route.request()).name === '1.jpg' || connected ? answers.push(() => respondWithRecord(route)) : route.abort()
    )
    await takePhotos(page, '1.png', '2.png')
    await field(page, '添加水印图片').getByRole('button', { name: '上传失败' }).waitFor()
    await save(page)
    await page.getByText('上传中...').waitFor()

    connected = true
    // Fires just the two window events, without switching the network off under the pending upload
    // of 1.jpg.
    for (const name of ['offline', 'online']) await page.evaluate(type => dispatchEvent(new Event(type)), name)
    await expect.poll(() => answers.length).toBe(2)
    await answers[0]?.()
    await expect.poll(async () => names((await readSaved(page, 'fileList')) || [])).toEqual(['1.jpg'])
    // The save tapped earlier must wait for the repeated upload too, although the one it first
    // waited for has ended.
    expect(await page.getByText('可以提交').count()).toBe(0)
    await answers[1]?.()
    await page.getByText('可以提交').waitFor()
    expect(names(await readSaved(page, 'fileList'))).toEqual(['1.jpg', '2.jpg'])
  })

  test("can't be other files: these are rejected, and the selected pictures are still added", async () => {
    const page = await open(respondWithRecord)
    const chosen = page.waitForEvent('filechooser')
    await field(page, '添加水印图片').getByRole('button', { name: '添加' }).tap()
    await page.getByText('从相册选择').tap()
    // The document comes first, to show that rejecting it doesn't stop the picture behind it.
    await (await chosen).setFiles([{ name: '方案.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF') }, await picture('1.png')])
    await page.getByText('可能是文件格式不支持，再试试其他的').waitFor()
    await expect.poll(async () => names((await readSaved(page, 'fileList')) || [])).toEqual(['1.jpg'])
  })
})

test('all selected documents are attached, and pictures among them are shown at once', async () => {
  const page = await open(respondWithRecord)
  const chosen = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '添加附件' }).tap()
  await page.getByText('文件', { exact: true }).tap()
  // Eleven documents and one picture make the 12 entries expected below.
  const documents = Array.from({ length: 11 }, (_, n) => ({ name: `${n}.pdf`, mimeType: 'application/pdf', buffer: Buffer.from('%PDF') }))
  await (await chosen).setFiles([...documents, await picture('现场.jpg')])
  await expect.poll(async () => ((await readSaved(page, 'AnnexFile')) || []).length).toBe(12)
  const photo = page.locator('.file .photo')
  // naturalWidth stays 0 until an image has been decoded. API requests other than uploads get a
  // 404 here, so the picture can't come from there.
  await expect.poll(() => photo.evaluate(image => (image as HTMLImageElement).naturalWidth)).toBeGreaterThan(0)
})

test('three large files at once have the time that they need at 40 kB/s', async () => {
  const answers: (() => unknown)[] = []
  const page = await open(route => answers.push(() => respondWithRecord(route)))
  // Replaces the timers of the page, so that minutes can pass at once further down.
  await page.clock.install()
  const chosen = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '添加附件' }).tap()
  await page.getByText('文件', { exact: true }).tap()
  const names = ['1.pdf', '2.pdf', '3.pdf']
  await (await chosen).setFiles(names.map(name => ({ name, mimeType: 'application/pdf', buffer: Buffer.alloc(4_000_000) })))
  await expect.poll(() => answers.length).toBe(3)
  // 40 kB/s are 40 bytes per millisecond, so the 12,000,000 bytes take 300,000 ms. A limit based
  // on a single file, 100,000 ms, would have ended the uploads by now.
  await page.clock.fastForward((3 * 4_000_000) / 40)
  for (const answer of answers) await answer()
  await expect.poll(async () => ((await readSaved(page, 'AnnexFile')) || []).length).toBe(3)
})

test("a signature is saved without being confirmed, and an empty pad isn't a signature", async () => {
  const page = await open(respondWithRecord)
  await save(page)
  await page.getByText('可以提交').waitFor()
  // Saving with an untouched pad is allowed and stores an empty value, not a blank picture.
  expect(await readSaved(page, 'Sign')).toBe('')
  const pad = page.locator('canvas')
  // The touch points below are relative to the visible part of the page, so the pad must be
  // scrolled into it before it is measured.
  await pad.evaluate(element => element.scrollIntoView({ block: 'center' }))
  const { x = 0, y = 0 } = (await pad.boundingBox()) ?? {}
  const cdp = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    cdp.send('Input.dispatchTouchEvent', { type, touchPoints })
  // Draws a line from (40, 40) through (100, 70) to (160, 100), measured from the corner of the
  // pad.
  await touch('touchStart', { x: x + 40, y: y + 40 })
  for (const far of [60, 120]) await touch('touchMove', { x: x + 40 + far, y: y + 40 + far / 2 })
  await touch('touchEnd')
  // A pad that gets narrower would cut the signature off.
  await page.setViewportSize({ width: 320, height: 844 })
  // No button was tapped: the drawing has to turn into an image by itself when the width changes.
  await page.getByAltText('签名').waitFor()
  await save(page)
  await expect.poll(() => readSaved(page, 'Sign')).toMatch(/^data:image\/png/)
})

test('a voice note is recorded while its button is held, and uploaded after it is confirmed', async () => {
  let file: ReturnType<typeof readUpload> | undefined
  const page = await open(route => {
    file = readUpload(route.request())
    return respondWithRecord(route)
  })
  await field(page, '录音').getByRole('button', { name: '录音' }).tap()
  const button = page.getByRole('button', { name: '长按录音' })
  // Releases the button once the timer shows the given second. The pattern has room for one digit,
  // so seconds must be below 10.
  const hold = async (seconds: number) => {
    await button.dispatchEvent('pointerdown')
    await page.getByRole('timer').getByText(`00:0${seconds}`).waitFor()
    await button.dispatchEvent('pointerup')
  }
  // Released while the timer still shows 00:00, which is too short to leave a note that can be
  // played.
  await hold(0)
  await expect.poll(() => page.getByRole('button', { name: '播放' }).count()).toBe(0)
  await hold(1)
  await page.getByRole('button', { name: '播放' }).tap()
  // The button turns to 停止 during playback and back by itself at the end, which shows that the
  // recording can really be played.
  await page.getByRole('button', { name: '停止' }).waitFor()
  await page.getByRole('button', { name: '播放' }).waitFor()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect.poll(() => file?.name).toMatch(/^录音\d{14}\.(m4a|weba)$/)
  expect(file?.bytes.length).toBeGreaterThan(1000)
})

test('an avatar is cropped to the middle of the picture, 300 pixels square', async () => {
  let file: ReturnType<typeof readUpload> | undefined
  const page = await open(route => {
    file = readUpload(route.request())
    return respondWithRecord(route)
  })
  const chosen = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: '选择头像' }).tap()
  await page.getByText('从相册选择').tap()
  // Red at both ends, blue in the middle.
  const blue = await sharp({ create: { width: 200, height: 200, channels: 3, background: 'blue' } })
    .png()
    .toBuffer()
  // The picture is 600 wide and blue from 200 to 400, so the middle square of 200 × 200 is exactly
  // the blue part.
  const buffer = await sharp({ create: { width: 600, height: 200, channels: 3, background: 'red' } })
    .composite([{ input: blue, left: 200, top: 0 }])
    .png()
    .toBuffer()
  await (await chosen).setFiles({ name: 'me.png', mimeType: 'image/png', buffer })
  await page.getByRole('button', { name: '确定' }).tap()
  // The avatar is stored as a JSON string inside the printed JSON, so it is parsed a second time;
  // '{}' stands in while it is empty.
  await expect.poll(async () => JSON.parse((await readSaved(page, 'Avatar')) || '{}').FileName).toBe('avatar.jpg')
  const { width, height } = await sharp(file?.bytes).metadata()
  expect([width, height]).toEqual([300, 300])
  const { channels } = await sharp(file?.bytes).stats()
  // Channel 0 is red. Squeezing the whole picture into the square would leave two thirds of it red
  // and a mean of about 170.
  expect(channels[0]?.mean).toBeLessThan(10)
})
