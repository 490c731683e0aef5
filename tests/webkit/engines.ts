/** WebKit, the engine of iPhones, and Chromium, each showing the app at the size of a phone. */
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { setTimeout as wait } from 'node:timers/promises'
import { launchBrowser, phone } from '../browser'

export interface Engine {
  /** Starts the app for a new user. */
  open(): Promise<unknown>
  /** Returns the value of an expression in the page. */
  evaluate(expression: string): Promise<unknown>
  close(): Promise<void>
}

/** The script runs before the app. */
export async function startChromium(url: string, script: string): Promise<Engine> {
  const browser = await launchBrowser()
  let page = await browser.newPage(phone)
  return {
    async open() {
      await page.context().close()
      page = await browser.newPage(phone)
      await page.addInitScript(script)
      await page.goto(url)
    },
    evaluate: expression => page.evaluate(expression),
    close: () => browser.close()
  }
}

type WebKit = Pick<Engine, 'evaluate' | 'close'> & { open(url: string): Promise<unknown> }

/** Starts a program with a web view on a virtual screen with two points to a pixel, as phones have, and drives it over WebDriver. */
export async function startWebKit(binary: string, ...args: string[]): Promise<WebKit> {
  const screen = spawn('Xvfb', ['-displayfd', '1', '-screen', '0', '780x1688x24'], { stdio: ['ignore', 'pipe', 'ignore'] })
  const display = Number(await once(screen.stdout, 'data'))
  // The number of the virtual screen is unique, and so is this port.
  const port = 14_000 + display
  const env = { ...process.env, DISPLAY: `:${display}`, GDK_SCALE: '2' }
  const driver = spawn('WebKitWebDriver', [`--port=${port}`], { env, stdio: 'ignore' })

  async function send(method: string, path: string, body?: object): Promise<unknown> {
    const response = await fetch(`http://127.0.0.1:${port}${path}`, { method, body: body && JSON.stringify(body) })
    const { value } = await response.json()
    if (!response.ok) throw new Error(value.message || value.error)
    return value
  }
  while (!(await send('GET', '/status').catch(() => false))) await wait(100)
  const capabilities = { alwaysMatch: { 'webkitgtk:browserOptions': { binary, args } } }
  const { sessionId } = (await send('POST', '/session', { capabilities })) as { sessionId: string }
  const session = `/session/${sessionId}`
  await send('POST', `${session}/window/rect`, phone.viewport ?? undefined)
  return {
    open: url => send('POST', `${session}/url`, { url }),
    evaluate: expression => send('POST', `${session}/execute/sync`, { script: `return ${expression}`, args: [] }),
    async close() {
      await send('DELETE', session)
      driver.kill()
      screen.kill()
    }
  }
}
