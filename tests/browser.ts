import { type Browser, type BrowserContext, type BrowserContextOptions, chromium, type Frame, type Page, type Route } from 'playwright-core'
import { findChromium } from '../scripts/chromium.ts'

/** Emulates a common phone in portrait. */
export const phone: BrowserContextOptions = {
  viewport: { width: 390, height: 844 },
  deviceScaleFactor: 2,
  isMobile: true,
  hasTouch: true,
  locale: 'zh-CN',
  timezoneId: 'Asia/Shanghai'
}

export const launchBrowser = (...args: string[]): Promise<Browser> =>
  chromium.launch({
    executablePath: findChromium(),
    args: ['--disable-quic', '--no-first-run', '--disable-background-networking', '--disable-component-update', '--disable-sync', ...args]
  })

/**
 * Makes the page record its toasts and the user's taps. Toasts disappear after 1.5 seconds, which is too soon for tests on a busy
 * machine.
 */
function recordToasts(): void {
  const said: string[] = []
  const tapped: string[] = []
  addEventListener(
    'click',
    event => {
      const { textContent, className } = event.target as Element
      tapped.push(textContent || className)
      // Tests tap faster than fingers. With a click count of 0, their taps don't count as double taps.
      Object.defineProperty(event, 'detail', { value: 0 })
    },
    true
  )
  let last = ''
  const look = () => {
    const shown = [...document.getElementsByClassName('van-toast')].find(toast => !toast.classList.contains('van-toast--loading'))
    const text = shown instanceof HTMLElement && shown.style.display !== 'none' ? (shown.textContent ?? '') : ''
    if (text && text !== last) said.push(text)
    last = text
  }
  new MutationObserver(look).observe(document, { subtree: true, childList: true, characterData: true, attributeFilter: ['style'] })
  Object.assign(window, { said, tapped })
}
/** Waits for a toast that contains the text: one that is visible, or one that was shown since the last call. */
export async function waitForToast(page: Page | Frame, text = ''): Promise<void> {
  await page.waitForFunction(text => {
    const { said } = window as unknown as { said: string[] }
    const index = said.findIndex(one => one.includes(text))
    const [toast] = document.querySelectorAll<HTMLElement>('.van-toast:not(.van-toast--loading)')
    if (index >= 0) said.splice(0, index + 1)
    return index >= 0 || (toast?.style.display !== 'none' && toast?.textContent?.includes(text))
  }, text)
}

/** For `page.route`: the server handles the request, but its response is lost. */
export const loseResponse = (route: Route): Promise<void> => route.fetch().then(() => route.abort())

/** The app goes to the background, and comes back. */
export async function lockAndUnlock(page: Page): Promise<void> {
  for (const hidden of [true, false])
    await page.evaluate(value => {
      Object.defineProperty(document, 'hidden', { value, configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    }, hidden)
}

/** Confirms the open dialog, whatever its button is called. */
export const agree = (page: Page): Promise<void> =>
  page.locator('.van-dialog:not([class*=leave-active]) .van-dialog__confirm').filter({ visible: true }).last().tap()

/**
 * Deletes newer JavaScript built-ins to simulate the oldest supported web views. A page that uses one without a polyfill fails.
 * `checkVisibility` and `getHTML` stay, because the tests' own queries need them.
 */
export function deleteNewBuiltIns(): void {
  const newer: [owner: object, names: string][] = [
    [Array, 'fromAsync'],
    [Array.prototype, 'toReversed toSorted toSpliced with'],
    [Object.getPrototypeOf(Uint8Array.prototype), 'toReversed toSorted with'],
    [Uint8Array, 'fromBase64 fromHex'],
    [Uint8Array.prototype, 'setFromBase64 setFromHex toBase64 toHex'],
    [ArrayBuffer.prototype, 'resize transfer transferToFixedLength'],
    [Set.prototype, 'union intersection difference symmetricDifference isSubsetOf isSupersetOf isDisjointFrom'],
    [Object.getPrototypeOf(Object.getPrototypeOf([].values())), 'map filter flatMap take drop reduce toArray forEach some every find'],
    [window, 'Iterator Temporal navigation cookieStore'],
    [Object, 'groupBy'],
    [Map, 'groupBy'],
    [Map.prototype, 'getOrInsert getOrInsertComputed'],
    [WeakMap.prototype, 'getOrInsert getOrInsertComputed'],
    [Promise, 'withResolvers try'],
    [String.prototype, 'isWellFormed toWellFormed'],
    [RegExp, 'escape'],
    [Error, 'isError'],
    [Math, 'f16round sumPrecise'],
    [Intl, 'DurationFormat'],
    [AbortSignal, 'any timeout'],
    [AbortSignal.prototype, 'throwIfAborted'],
    [URL, 'canParse parse'],
    [URLSearchParams.prototype, 'size'],
    [Response, 'json'],
    [Response.prototype, 'bytes'],
    [Blob.prototype, 'bytes'],
    [ReadableStream.prototype, 'values'],
    [ReadableStream, 'from'],
    [Element.prototype, 'moveBefore setHTML setHTMLUnsafe'],
    [HTMLElement.prototype, 'showPopover hidePopover togglePopover'],
    [HTMLSelectElement.prototype, 'showPicker'],
    [Document.prototype, 'caretPositionFromPoint startViewTransition'],
    [CanvasRenderingContext2D.prototype, 'roundRect']
  ]
  for (const [owner, names] of newer) for (const name of names.split(' ')) delete (owner as Record<string, unknown>)[name]
}

/** Deletes the styles that the oldest supported web views ignore. */
export function deleteNewStyles(): void {
  const clean = (sheet: CSSStyleSheet | CSSGroupingRule): void => {
    for (const [i, rule] of [...[...sheet.cssRules].entries()].reverse()) {
      if (rule instanceof CSSStyleRule) {
        if (rule.selectorText.includes(':has(')) sheet.deleteRule(i)
        for (const name of ['translate', 'rotate', 'scale']) rule.style.removeProperty(name)
      } else if (rule instanceof CSSGroupingRule) clean(rule)
    }
  }
  for (const sheet of document.styleSheets) clean(sheet)
}

/** The pages that the current test file has opened. */
export const phones: Page[] = []
/** Writes that a retry would carry out twice, or that name no state of their record, as the request layer has reported them. */
export const unsafeWrites: string[] = []
export const reportUnsafeWrites = (context: BrowserContext) =>
  context.on('console', message => /submission|names no state/.test(message.text()) && unsafeWrites.push(message.text()))

/** Returns a page that shares its storage with no other test. Animations are disabled, so that taps don't miss a moving button. */
export async function openPhonePage(browser: Browser, options?: BrowserContextOptions): Promise<Page> {
  const context = await browser.newContext({ ...phone, reducedMotion: 'reduce', ...options })
  context.setDefaultTimeout(60_000)
  await context.addInitScript(recordToasts)
  await context.addInitScript(deleteNewBuiltIns)
  const page = await context.newPage()
  reportUnsafeWrites(context)
  phones.push(page)
  return page
}
