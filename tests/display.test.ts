/*
 * Opens pages of the gallery in a browser and checks what they do with records: which markup is
 * left, how pictures open, whether likes and comments are stored, and whether old web views get
 * the same layout. The tests go through `open`, which registers a script that stores the local
 * server's address; Playwright runs it before the page's own scripts, so the app finds the address
 * when it starts. What the feed test writes goes to that server, and is read again after a reload.
 */
import type { Page } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import { deleteNewStyles } from './browser'
import { galleryAddress, openGallery } from './gallery'

/** A page of the gallery, which takes its records from the local server. */
const open = (address: string): Promise<Page> =>
  openGallery(address, page => page.addInitScript(url => localStorage.setItem('storage_BaseUrl', JSON.stringify(url)), server))

const server = inject('url')
/**
 * Pairs of markup and what has to be left of it. Markup that got through could set the global
 * `ran` or ask a host with "spy" in its name, and the test looks for both after the last pair. An
 * address without a host comes back with the server's address in front, as `/none` does.
 */
const attacks = [
  ['<b>注意</b><script>ran = 1</script>', '<b>注意</b>'],
  ['<img src="/none" onerror="ran = 1" alt="图">', `<img src="${server}/none" alt="图">`],
  ['<svg onload="ran = 1"><a>x</a></svg>', ''],
  ['<iframe srcdoc="<script>parent.ran = 1</script>"></iframe>a', 'a'],
  ['<math><mtext><table><mglyph><style><!--</style><img title="--&gt;&lt;img src=1 onerror=ran=1&gt;">', ''],
  ['<a href="javascript:ran = 1">看</a>', '<a>看</a>'],
  ['<form action="http://spy.test"><input name="password"><button>登录</button></form>', '登录'],
  ['<style>main { display: none }</style><link rel="stylesheet" href="http://spy.test/a.css">a', 'a'],
  ['<meta http-equiv="refresh" content="0;url=http://spy.test"><base href="http://spy.test/">a', 'a'],
  [
    '<div id="app" class="dock" style="position:fixed;background:url(http://spy.test/b.png);text-align:center">a</div>',
    '<div style="text-align: center;">a</div>'
  ],
  ['<img src="http://spy.test/pixel.png" srcset="http://spy.test/c.png 2x">', '<img>'],
  [
    '<table background="http://spy.test/d.png"><tbody><tr><td colspan="2">a</td></tr></tbody></table>',
    '<table><tbody><tr><td colspan="2">a</td></tr></tbody></table>'
  ],
  ['<video poster="http://spy.test/e.png" src="http://spy.test/f.mp4"></video>a', 'a']
] as const

test('markup of records runs no scripts, loads nothing from other sites, and keeps its text', async () => {
  const page = await open('/rich?html=a')
  // The listener stays on while `shown` moves the page from one markup to the next, so this
  // collects the hosts of all pairs.
  const asked: string[] = []
  page.on('request', request => asked.push(new URL(request.url()).host))
  const shown = async (html: string) => {
    // `URLSearchParams` encodes the markup, so that characters such as `&` and `#` reach the page
    // as part of `html`.
    await page.goto(galleryAddress(`/rich?${new URLSearchParams({ html })}`))
    // Error handlers and requests for pictures come later than the markup itself, so they get 100
    // ms to show up.
    await page.waitForTimeout(100)
    return page.locator('.rich').evaluate(box => box.getHTML())
  }
  // A soft check lets the other pairs run after a failure, and its second argument names the
  // markup that failed.
  for (const [html, left] of attacks) expect.soft(await shown(html), html).toBe(left)
  // `typeof` gives "undefined" for a variable that doesn't exist, where reading `ran` itself would
  // throw.
  expect(await page.evaluate('typeof ran')).toBe('undefined')
  expect(asked.filter(host => host.includes('spy'))).toEqual([])

  const opened = 'target="_blank" rel="noopener noreferrer"'
  expect(await shown('<a href="/view?id=1">公告</a><img src="/api/File/1">')).toBe(
    `<a href="${server}/view?id=1" ${opened}>公告</a><img src="${server}/api/File/1">`
  )

  // In plain text a line break has to stay visible. Between the tags of markup it must add no
  // height, which the comparison below checks.
  expect(await shown('甲\n乙')).toBe('甲<br>乙')
  // The height is read only after `shown` has returned some markup. Both heights come from the
  // same page, so they have to be measured one after the other.
  const height = async (html: string) => (await shown(html)) && page.locator('.rich').evaluate(box => box.clientHeight)
  expect(await height('<p>甲</p>\n\n<p>乙</p>\n'), 'line breaks in the source of markup').toBe(await height('<p>甲</p><p>乙</p>'))
})

test('a tapped picture opens with the other pictures of its record, and a missing file shows a message', async () => {
  const page = await open('/files')
  const card = page.locator('.card').first()
  await card.getByText('已删除的方案').waitFor()
  // Buttons with a video are left out, because the bar of the preview counts only pictures.
  const pictures = card.locator('.shots button:not(:has(video))')
  const count = await pictures.count()
  // The first line of a button's text is the picture's name without its ending, so `.jpg` is added
  // where the bar is checked.
  const [first, last] = [await pictures.first().innerText(), await pictures.last().innerText()].map(text => text.split('\n')[0])

  await pictures.last().tap()
  const bar = page.locator('.night .bar')
  await expect.poll(() => bar.innerText()).toContain(`${last}.jpg\n${count} / ${count}`)
  // The preview ignores swipes until its opening animation has ended.
  await page.locator('.van-image-preview:not([class*="-active"])').waitFor()
  await expect.poll(() => page.locator('.van-image-preview .van-image__loading').count()).toBe(0)
  await swipeLeft(page)
  // A swipe to the left on the last picture goes round to the first: with three pictures, "3 / 3"
  // becomes "1 / 3".
  await expect.poll(() => bar.innerText()).toContain(`${first}.jpg\n1 / ${count}`)

  await page.getByRole('banner').getByRole('button', { name: '关闭' }).tap()
  await card.getByText('已删除的方案').tap()
  await page.getByText('文件不存在或已被删除').waitFor()
})

/**
 * Sends raw touch events through Chrome's DevTools protocol, so this works only in Chromium. The
 * finger moves from x = 340 to x = 70 in steps of 30, since the loop ends before 40. `touchEnd`
 * has no points, because no finger is left on the screen.
 */
async function swipeLeft(page: Page): Promise<void> {
  const touch = await page.context().newCDPSession(page)
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...xs: number[]) =>
    touch.send('Input.dispatchTouchEvent', { type, touchPoints: xs.map(x => ({ x, y: 400 })) })
  await send('touchStart', 340)
  for (let x = 340; x > 40; x -= 30) await send('touchMove', x)
  await send('touchEnd')
}

test('likes, comments and replies are stored on the server, and the page shows its response', async () => {
  const page = await open('/feed')
  const post = (text: string) => page.locator('article.card').filter({ hasText: text })
  const own = post('正在浇筑')
  const other = post('第二道支撑拆除完成')
  await own.getByText('删除').waitFor()
  // The wait above shows that the posts are there. Without it, a count of 0 could just mean that
  // nothing has loaded yet.
  expect(await other.getByText('删除').count()).toBe(0)

  const like = other.getByRole('button', { name: '点赞' })
  await like.tap()
  await other.getByText('陈思远，王建国').waitFor()
  await like.tap()
  // The second tap takes the like back, so 陈思远 is now the last name, with nothing but white space
  // behind it.
  await expect.poll(() => other.getByText('陈思远').textContent()).toMatch(/陈思远\s*$/)

  await other.getByRole('button', { name: '评论' }).tap()
  await other.getByRole('button', { name: '王建国:收到' }).waitFor()
  await own.getByText('试块留了几组').tap()
  await own.getByRole('button', { name: '王建国回复赵文博:好的' }).waitFor()
  // After the reload the reply can't come from what the page remembered.
  await page.reload()
  await other.getByRole('button', { name: '王建国:收到' }).waitFor()
})

test.each([
  ['/kinds', '巡视内容'],
  ['/files', '已删除的方案'],
  ['/feed', '正在浇筑']
])('%s has the same layout in the oldest web views', async (address, text) => {
  const page = await open(address)
  await page.getByText(text).first().waitFor()
  // The text of `deleteNewStyles` is put into the script, so it can use only what exists inside
  // the page, and nothing from this module.
  await page.evaluate(`window.deleteNewStyles = ${deleteNewStyles}`)
  // Measures twice at once: a picture that is still loading would change the layout, too.
  const { before, after } = await page.evaluate(() => {
    const boxes = () =>
      [...document.querySelectorAll('main *')].map(element => {
        const { x, y, width, height } = element.getBoundingClientRect()
        // Whole pixels hide tiny differences: 10.2 and 10.4 both give 10. The class name tells
        // which element has moved when the lists differ.
        return `${element.className}: ${[x, y, width, height].map(Math.round)}`
      })
    const before = boxes()
    ;(window as unknown as { deleteNewStyles(): void }).deleteNewStyles()
    return { before, after: boxes() }
  })
  // Two empty lists would be equal, too, so a page that shows nothing has to fail here.
  expect(before.length).toBeGreaterThan(20)
  expect(after).toEqual(before)
})
