/** An Android phone with the installed app: its built files at http://localhost, under the `native-bridge.js` of the installed platform. */
import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import type { BrowserContextOptions, Page } from 'playwright-core'
import config from '../../capacitor.config'
import { dependencies } from '../../package.json' with { type: 'json' }
import { launchBrowser, openPhonePage } from '../browser'
import type { connect } from './http'
import { type Media, type Phone, serve, type User } from './phone'

export const origin = 'http://localhost'

const path = (name: string): string => fileURLToPath(new URL(`../../${name}`, import.meta.url))
const platform = 'node_modules/@capacitor/android/capacitor/src/main'

/** Finds the plugins and their methods by the annotations in their sources, as JSExport.java does. */
function findPlugins(): object[] {
  const folders = [...Object.keys(dependencies).map(name => `node_modules/${name}/android/src/main`), `${platform}/java`].filter(name =>
    existsSync(path(name))
  )
  const files = folders.flatMap(folder =>
    readdirSync(path(folder), { recursive: true, encoding: 'utf8' }).map(name => path(join(folder, name)))
  )
  return files.flatMap(file => {
    const source = /\.(java|kt)$/.test(file) ? readFileSync(file, 'utf8') : ''
    if (!/@CapacitorPlugin.*(extends \S*Plugin\b|: Plugin\()/s.test(source)) return []
    const name = /@CapacitorPlugin\([^)]*?name = "(\w+)"/.exec(source)?.[1] ?? /class (\w+)/.exec(source)?.[1]
    const found = [...source.matchAll(/@PluginMethod(?:\(.*\))?\s+(?:(?:public|override|fun|void) )+(\w+)/g)]
    const methods = ['requestPermissions', ...found.map(([, method]) => method)].map(method => ({ name: method, rtype: 'promise' }))
    return { name, methods: [...methods, { name: 'addListener' }, { name: 'removeListener' }] }
  })
}

/**
 * Runs before the bridge. The page itself sends the requests of the phone's HTTP layer, so that tests can intercept them with `page.route`
 * as in a browser.
 */
function sendForPhone(): void {
  const browserFetch = window.fetch
  const nativeFetch = (url: string, init: RequestInit): Promise<Response> => {
    const request = new Request(url, init)
    request.headers.set('X-Native', 'true')
    return browserFetch(request)
  }
  const fetch: typeof window.fetch = async (resource, init) => {
    const request = new Request(resource, init)
    const { pathname, searchParams } = new URL(request.url)
    const target = searchParams.get('u')
    if (pathname !== '/_capacitor_http_interceptor_' || !target) return browserFetch(request)
    return Object.defineProperty(await nativeFetch(target, request), 'url', { value: request.url })
  }
  Object.assign(window, { fetch, nativeFetch })
}

const bridge = (): string => `if (location.origin === '${origin}') {
  (${sendForPhone})()
  window.androidBridge = { postMessage: message => void callPhone(message) }
  window.CapacitorHttpAndroidInterface = { isEnabled: () => ${config.plugins.CapacitorHttp.enabled} }
  window.Capacitor = { Plugins: {}, PluginHeaders: ${JSON.stringify(findPlugins())} }
  window.WEBVIEW_SERVER_URL = '${origin}'
  ${readFileSync(path(`${platform}/assets/native-bridge.js`), 'utf8')}
}`

/** The camera and the album open the browser's file chooser, and the scanner its prompt: tests use them as in a browser. */
const userOf = (page: Page): User => ({
  chooseMedia: multiple =>
    page.evaluate<Media[], boolean>(async multiple => {
      const input = Object.assign(document.createElement('input'), { type: 'file', multiple })
      await new Promise(done => {
        input.onchange = input.oncancel = done
        input.click()
      })
      const read = (file: File) =>
        new Promise<Media>(done => {
          const reader = new FileReader()
          reader.onload = () => done({ name: file.name, type: file.type, content: String(reader.result).replace(/^.*,/, '') })
          reader.readAsDataURL(file)
        })
      return Promise.all([...(input.files ?? [])].map(read))
    }, multiple),
  scanCode: () => page.evaluate(() => prompt('二维码'))
})

/** Sends a request of the phone's HTTP layer. */
const connectFrom =
  (page: Page): typeof connect =>
  async (url, method, headers, body) => {
    const response = await page.evaluate(
      async ({ url, body, ...init }) => {
        const { nativeFetch } = window as unknown as { nativeFetch: typeof fetch }
        const bytes = body && Uint8Array.from(atob(body), character => character.charCodeAt(0))
        const response = await nativeFetch(url, { ...init, body: bytes || undefined })
        return { status: response.status, url: response.url, headers: Object.fromEntries(response.headers), body: await response.text() }
      },
      { url, method, headers, body: body?.toString('base64') }
    )
    return { ...response, body: Buffer.from(response.body) }
  }

/** Moves the app to the background, where it can still store what the user has typed. */
const hide = (page: Page): Promise<void> =>
  page.evaluate(() => {
    Object.defineProperty(document, 'hidden', { value: true, configurable: true })
    document.dispatchEvent(new Event('visibilitychange', { bubbles: true }))
  })

/** Makes `page.reload` a phone that ends the app in the background. */
function endInBackground(page: Page): void {
  const reload = page.reload.bind(page)
  page.reload = async options => {
    await hide(page)
    return reload(options)
  }
}

export interface Android {
  /** Starts the app on a phone. */
  start(phone: Phone, options?: BrowserContextOptions): Promise<Page>
  close(): Promise<void>
}

/** Installs the app, whose built files are in the folder. */
export async function installApp(folder: string): Promise<Android> {
  const server = createServer((request, response) => void serve(folder, request, response))
  await new Promise<void>(done => server.listen(0, '127.0.0.1', done))
  const browser = await launchBrowser(`--host-resolver-rules=MAP localhost:80 127.0.0.1:${(server.address() as AddressInfo).port}`)
  const script = bridge()
  return {
    async start(phone, options) {
      const page = await openPhonePage(browser, options)
      const send = (result: object) =>
        page
          .evaluate(
            data => (window as unknown as { androidBridge: { onmessage(event: object): void } }).androidBridge.onmessage({ data }),
            JSON.stringify(result)
          )
          .catch(() => undefined)
      endInBackground(page)
      phone.user = userOf(page)
      phone.connect = connectFrom(page)
      phone.send = result => void send(result)
      // A new web view has neither the URL nor the history of the last one.
      phone.restart = async () => {
        await hide(page)
        await page.goto('about:blank')
        await page.goto(origin)
      }
      await page.exposeBinding('callPhone', async ({ frame }, message: string) => {
        // MessageHandler.java: "Plugin execution is allowed in Main Frame only"
        const result = frame === page.mainFrame() ? await phone.answer(message) : undefined
        if (result) await send(result)
      })
      await page.addInitScript(script)
      await page.goto(origin)
      return page
    },
    async close() {
      await browser.close()
      server.close()
    }
  }
}
