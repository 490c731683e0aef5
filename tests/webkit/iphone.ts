/** An iPhone with the installed app, as far as the app can tell: see the Swift sources of the platform and its plugins. */
import { readdirSync, readFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { basename, join } from 'node:path'
import { text } from 'node:stream/consumers'
import { setTimeout as wait } from 'node:timers/promises'
import { fileURLToPath } from 'node:url'
import config from '../../capacitor.config'
import { dependencies } from '../../package.json' with { type: 'json' }
import { Phone, Rejection, serve, type Traits } from '../installed/phone'
import { type Engine, startWebKit } from './engines'

const origin = 'capacitor://localhost'
const path = (name: string): string => fileURLToPath(new URL(`../../${name}`, import.meta.url))

/** Finds the plugins and their methods by the names in their sources. */
function findPlugins(): object[] {
  const folders = Object.keys(dependencies).map(name => path(`node_modules/${name}`))
  const files = folders.flatMap(folder => readdirSync(folder, { recursive: true, encoding: 'utf8' }).map(name => join(folder, name)))
  return files.flatMap(file => {
    const source = file.endsWith('Plugin.swift') || file.includes('/Plugins/') ? readFileSync(file, 'utf8') : ''
    const name = /let jsName = "(\w+)"/.exec(source)?.[1]
    const found = [...source.matchAll(/(?:CAPPluginMethod|\.init)\((?:name: "|.*?#selector\((?:\w+\.)?)(\w+)/g)]
    const methods = ['requestPermissions', ...found.map(([, method]) => method)].map(method => ({ name: method, rtype: 'promise' }))
    return name ? { name, methods: [...methods, { name: 'addListener' }, { name: 'removeListener' }] } : []
  })
}

const bridge = (): string => `
  window.Capacitor = { Plugins: {} }
  window.WEBVIEW_SERVER_URL = '${origin}'
  window.CapacitorNativeConfig = { httpEnabled: ${config.plugins.CapacitorHttp.enabled} }
  ${readFileSync(path('node_modules/@capacitor/ios/Capacitor/Capacitor/assets/native-bridge.js'), 'utf8')}
  window.Capacitor.PluginHeaders = ${JSON.stringify(findPlugins())}`

/** The files that iPhones can display. */
const previewed = /\.(pdf|docx?|xlsx?|pptx?|txt|csv|jpe?g|png|heic|m4a|mp[34]|mov)$/i

/** What the camera and the album return. */
const photo = { name: 'IMG_0001.jpg', type: 'image/jpeg', content: readFileSync(path('public/static/img/model/pz.jpg'), 'base64') }

export class IPhone extends Phone {
  protected override readonly origin = origin
  protected override readonly encoding = 'utf8'
  constructor(
    server: string,
    /** Permissions that the user has denied. */
    readonly denied: NonNullable<Traits['denied']> = []
  ) {
    // Apps need no permission for their own files, as on newer versions of Android.
    super(server, { denied, release: 30 })
    this.user = { chooseMedia: async () => [photo], scanCode: async () => null }
    Object.assign(this.plugins, {
      'PushNotifications.register': () => this.emit('PushNotifications', 'registration', { value: 'push-token' }),
      'FileOpener.open': ({ filePath, openWithDefault = true }: { filePath: string; openWithDefault?: boolean }) => {
        if (openWithDefault && !previewed.test(filePath)) throw new Rejection('Failed to open the file preview', '8')
        this.opened.push(basename(fileURLToPath(filePath)))
      }
    })
  }

  /** The user swipes from the left edge of the screen: see AppViewController.swift. */
  async swipeBack(): Promise<void> {
    this.emit('App', 'backButton', {})
    // Until the page has changed
    await wait(500)
  }
}

export interface InstalledApp extends Engine {
  readonly phone: IPhone
}

/** Installs the app, whose built files are in the folder. The script runs before the app, also in its frames. */
export async function startIPhone(folder: string, serverUrl: string, script: string): Promise<InstalledApp> {
  let phone = new IPhone(serverUrl)
  const server = createServer(async (request, response) => {
    if (request.url === '/test') response.end(script)
    else if (request.url === '/bridge') response.end(bridge())
    else if (request.url === '/call') response.end(JSON.stringify(await phone.answer(JSON.parse(await text(request)))))
    else await serve(folder, request, response)
  })
  await new Promise<void>(done => server.listen(0, '127.0.0.1', done))
  const url = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  const view = await startWebKit('/usr/bin/python3', path('tests/webkit/iphone.py'), url)
  return {
    ...view,
    get phone() {
      return phone
    },
    async open() {
      phone = new IPhone(serverUrl)
      phone.send = result => void view.evaluate(`Capacitor.fromNative(${JSON.stringify(result)})`)
      await view.open(`${origin}/`)
    },
    async close() {
      await view.close()
      server.close()
      server.closeAllConnections()
    }
  }
}
