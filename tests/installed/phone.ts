/** The native side of the installed app: plugins that respond as their Java and Kotlin sources do, and the files of the app. */
import { appendFileSync, existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { fileURLToPath, pathToFileURL } from 'node:url'
import { getMimeType } from 'hono/utils/mime'
import { afterAll } from 'vitest'
import { connect, type NativeRequest, requestNatively, writeForm } from './http'

/** A failed plugin call: `call.reject(message, code, data)`. */
export class Rejection extends Error {
  constructor(
    message: string,
    readonly code?: string,
    readonly data?: object
  ) {
    super(message)
  }
}

export interface Call {
  callbackId: string
  pluginId: string
  methodName: string
  options: Record<string, string>
}

/** A picture or video from the phone's camera or album. */
export interface Media {
  name: string
  type: string
  /** In base64 */
  content: string
}

/** What the user does in other applications of the phone. */
export interface User {
  /** Nothing if the user cancels. */
  chooseMedia(isMultiple: boolean): Promise<Media[]>
  scanCode(): Promise<string | null>
}

export interface Traits {
  /** The API level of Android. */
  release?: number
  /** Permissions that the user has denied, and switches that are off. */
  denied?: ('camera' | 'microphone' | 'storage' | 'location' | 'location services')[]
}

const project = (name: string): string => fileURLToPath(new URL(`../../android/app/${name}`, import.meta.url))
const manifest = readFileSync(project('src/main/AndroidManifest.xml'), 'utf8')

/** The longest message that an old phone can handle: it copies the message several times. In characters */
const longestMessage = 20_000_000

/** The files of all phones. */
const storage = join(tmpdir(), `phones-${process.pid}`)
afterAll(() => rmSync(storage, { recursive: true, force: true }))
let count = 0

const recording = 'capacitor-audio-recorder/recording-20270102-080000.m4a'

export class Phone {
  private readonly folder = join(storage, String(++count))
  /** The origin of the app's own pages. */
  protected readonly origin: string = 'http://localhost'
  /** The encoding of file names in forms. */
  protected readonly encoding: BufferEncoding = 'latin1'
  private readonly preferences = new Map<string, string>()
  private readonly secrets = new Map<string, string>()
  private readonly listeners: Call[] = []
  /** The name and type of each file that another application has opened. */
  readonly opened: string[] = []
  /** All plugin calls, such as "SplashScreen.hide". */
  readonly calls: string[] = []
  /** During a phone call, the app can't use the microphone. */
  isInCall = false
  isStorageFull = false
  /** Whether Android ends the app while the user is in another application, and starts it again afterwards. */
  isShortOfMemory = false
  /** Why the app has ended. */
  crash?: string
  /** Sends the requests of the app. */
  connect = connect
  user: User = { chooseMedia: async () => [], scanCode: async () => null }
  /** Sends a result to the app. */
  send: (result: object) => void = () => {}
  /** Ends the app in the background, and starts it again. */
  restart: () => Promise<void> = async () => {}
  /** The event that AppPlugin.java retains until the app listens. */
  private restoredResult?: object

  constructor(
    server: string,
    private readonly traits: Traits = {}
  ) {
    this.setStored('storage_BaseUrl', server.replace(/\/$/, ''))
  }

  /** Returns a value that the app has stored. */
  stored(key: string): string | undefined {
    return this.preferences.get(key) ?? this.secrets.get(`capacitor-storage_${key}`)
  }

  /** Sets a value as an earlier version of the app has stored it. */
  setStored(key: string, value: unknown): void {
    this.preferences.set(key, JSON.stringify(value))
  }

  private readonly cached = (name = '') => join(this.folder, 'cache', name)
  /** Returns the names of the files and folders in the app's cache. */
  cachedFiles = (): string[] => readdirSync(this.cached())
  private readonly isDenied = (permission: NonNullable<Traits['denied']>[number]) => this.traits.denied?.includes(permission)
  private get release(): number {
    return this.traits.release ?? 29
  }

  protected emit(pluginId: string, eventName: string, data: object): void {
    for (const { callbackId, pluginId: plugin, options } of this.listeners)
      if (plugin === pluginId && options.eventName === eventName)
        this.send({ callbackId, pluginId, methodName: 'addListener', save: true, success: true, data })
  }

  private async takeMedia(isMultiple = false) {
    const media = await this.user.chooseMedia(isMultiple)
    return media.map(({ name, type, content }, i) => {
      const uri = this.store(`${Date.now()}${i}${/\.\w+$/.exec(name)?.[0] ?? '.jpg'}`, Buffer.from(content, 'base64'))
      return { type: type.startsWith('video/') ? 1 : 0, uri, webPath: `${this.origin}/_capacitor_file_${uri}`, saved: false }
    })
  }
  private async useCamera() {
    if (this.isDenied('camera'))
      throw new Rejection("Couldn't access camera. Check your camera permissions and try again.", 'OS-PLUG-CAMR-0003')
    const [taken] = await this.takeMedia()
    if (!taken) throw new Rejection("Couldn't take photo because the process was canceled.", 'OS-PLUG-CAMR-0006')
    return taken
  }
  /** LegacyCameraFlow.java stores the photo in the app's own folder, and knows it again after a restart. */
  private async getPhoto() {
    if (this.isDenied('camera')) throw new Rejection('User denied access to camera')
    if (this.isStorageFull) throw new Rejection('Unable to create photo on disk')
    const [photo] = await this.user.chooseMedia(false)
    if (!photo) throw new Rejection('User cancelled photos app')
    const path = this.store(`../files/Pictures/JPEG_${Date.now()}.jpg`, Buffer.from(photo.content, 'base64'))
    return { format: 'jpeg', exif: {}, path: pathToFileURL(path).href, webPath: `${this.origin}/_capacitor_file_${path}`, saved: false }
  }

  /** FileTransferPlugin.kt asks for the permission even to use the app's own folder. */
  private checkStorage(): void {
    if (this.release >= 30) return
    const missing = ['READ', 'WRITE'].map(way => `android.permission.${way}_EXTERNAL_STORAGE`).filter(name => !manifest.includes(name))
    if (missing.length) throw new Rejection(`Missing the following permissions in AndroidManifest.xml:\n${missing.join('\n')}`)
    if (this.isDenied('storage'))
      throw new Rejection('Unable to perform operation, user denied permission request.', 'OS-PLUG-FLTR-0006', {})
  }

  private store(name: string, content: Buffer): string {
    if (this.isStorageFull) throw new Rejection('write failed: ENOSPC (No space left on device)', 'OS-PLUG-FILE-0013')
    const path = this.cached(name)
    mkdirSync(dirname(path), { recursive: true })
    writeFileSync(path, content)
    return path
  }

  protected readonly plugins: Record<string, (options: Record<string, string>) => unknown> = {
    'CapacitorHttp.request': options =>
      requestNatively(options as unknown as NativeRequest, this.encoding, this.connect).catch(error => {
        throw new Rejection(error.message, 'ConnectException')
      }),
    'Preferences.keys': () => ({ keys: [...this.preferences.keys()] }),
    'Preferences.get': ({ key = '' }) => ({ value: this.preferences.get(key) ?? null }),
    'Preferences.set': ({ key = '', value = '' }) => void this.preferences.set(key, value),
    'Preferences.remove': ({ key = '' }) => void this.preferences.delete(key),
    'SecureStorage.internalGetItem': ({ prefixedKey = '' }) => ({ data: this.secrets.get(prefixedKey) ?? null }),
    'SecureStorage.internalSetItem': ({ prefixedKey = '', data = '' }) => void this.secrets.set(prefixedKey, data),
    'SecureStorage.internalRemoveItem': ({ prefixedKey = '' }) => ({ success: this.secrets.delete(prefixedKey) }),
    'App.getInfo': () => ({ name: '', id: 'cn.yanfan.site', build: '1', version: '1.0' }),
    'Network.getStatus': () => ({ connected: true, connectionType: 'wifi' }),
    // Below Android 13, nobody is asked.
    'PushNotifications.requestPermissions': () => ({ receive: 'granted' }),
    'PushNotifications.register': () => {
      // Without its configuration, FirebaseMessaging.getInstance() throws, and Bridge.callPluginMethod ends the app.
      if (!existsSync(project('google-services.json'))) this.crash = 'Default FirebaseApp is not initialized in this process'
      else this.emit('PushNotifications', 'registration', { value: 'push-token' })
    },
    'App.getState': () => ({ isActive: true }),
    'Camera.getPhoto': () => this.getPhoto(),
    'Camera.takePhoto': () => this.useCamera(),
    'Camera.recordVideo': () => this.useCamera(),
    'Camera.chooseFromGallery': async options => ({ results: await this.takeMedia(Boolean(options.allowMultipleSelection)) }),
    'CapacitorBarcodeScanner.scanBarcode': async () => {
      if (this.isDenied('camera')) throw new Rejection("Couldn't scan because camera access wasn't provided.", 'OS-PLUG-BARC-0007')
      const ScanResult = await this.user.scanCode()
      if (ScanResult === null) throw new Rejection("Couldn't scan because the process was cancelled.", 'OS-PLUG-BARC-0006')
      return { ScanResult, format: 0 }
    },
    'CapacitorAudioRecorder.requestPermissions': () => ({ recordAudio: this.isDenied('microphone') ? 'denied' : 'granted' }),
    'CapacitorAudioRecorder.startRecording': () => {
      if (this.isInCall) throw new Rejection('Recording failed to start.')
    },
    'CapacitorAudioRecorder.stopRecording': () => {
      const uri = this.store(recording, Buffer.from('\0\0\0\x18ftypM4A '))
      return { duration: 1000, uri: pathToFileURL(uri).href }
    },
    // Also after the end of the recording
    'CapacitorAudioRecorder.cancelRecording': () => rmSync(this.cached(recording), { force: true }),
    'Geolocation.requestPermissions': () => {
      if (this.isDenied('location services')) throw new Rejection('Location services are not enabled.', 'OS-PLUG-GLOC-0007')
      return { location: this.isDenied('location') ? 'denied' : 'granted' }
    },
    'Geolocation.getCurrentPosition': () => {
      if (this.isDenied('location')) throw new Rejection('Location permission request was denied.', 'OS-PLUG-GLOC-0003')
      return { timestamp: Date.now(), coords: { latitude: 30.25, longitude: 120.17, accuracy: 20 } }
    },
    'Filesystem.getUri': ({ path }) => ({ uri: pathToFileURL(this.cached(path)).href }),
    'Filesystem.stat': ({ path }) => {
      if (!existsSync(this.cached(path))) throw new Rejection("'stat' failed because file does not exist.", 'OS-PLUG-FILE-0008')
      return { type: 'file', size: statSync(this.cached(path)).size }
    },
    'Filesystem.readdir': () => ({
      files: this.cachedFiles().map(name => ({ name, type: statSync(this.cached(name)).isDirectory() ? 'directory' : 'file' }))
    }),
    'Filesystem.rmdir': ({ path }) => rmSync(this.cached(path), { recursive: true }),
    'Filesystem.mkdir': ({ path }) => mkdirSync(this.cached(path)),
    'Filesystem.writeFile': ({ path = '', data = '' }) => ({ uri: pathToFileURL(this.store(path, Buffer.from(data, 'base64'))).href }),
    'Filesystem.appendFile': ({ path, data = '' }) => appendFileSync(this.cached(path), Buffer.from(data, 'base64')),
    'Filesystem.deleteFile': ({ path = '', directory }) =>
      rmSync(directory === 'EXTERNAL' ? join(this.folder, 'files', path) : this.cached(path)),
    'Filesystem.rename': ({ from, to }) => renameSync(this.cached(from), this.cached(to)),
    'FileTransfer.downloadFile': async ({ url = '', path = '' }) => {
      this.checkStorage()
      const { status, body } = await connect(url)
      if (status > 299) throw new Rejection('HTTP error', 'OS-PLUG-FLTR-0010', { httpStatus: status })
      mkdirSync(dirname(fileURLToPath(path)), { recursive: true })
      writeFileSync(fileURLToPath(path), body)
      return { path }
    },
    'FileTransfer.uploadFile': async ({ url = '', path = '', headers, fileKey = 'file', mimeType }) => {
      this.checkStorage()
      const file = path.startsWith('file:') ? fileURLToPath(path) : path
      const part = { type: 'base64File', key: fileKey, value: readFileSync(file, 'base64'), fileName: file.split('/').at(-1) } as const
      const body = writeForm('++++', [{ ...part, contentType: mimeType ?? getMimeType(file) ?? 'application/octet-stream' }])
      const type = { 'Content-Type': 'multipart/form-data; boundary=++++' }
      const sent = await connect(url, 'POST', { ...(headers as unknown as Record<string, string>), ...type }, body)
      const response = String(sent.body)
      if (sent.status > 299) throw new Rejection('HTTP error', 'OS-PLUG-FLTR-0010', { httpStatus: sent.status, body: response })
      return { bytesSent: body.length, responseCode: String(sent.status), response, headers: sent.headers }
    },
    'FileOpener.open': ({ filePath = '', contentType }) => {
      const name = fileURLToPath(filePath).split('/').at(-1) ?? ''
      // MimeTypeMap.getFileExtensionFromUrl() returns nothing for other names.
      const type = contentType ?? (/^[\w.\-()%]+$/.test(name) ? getMimeType(name) : undefined)
      if (!type) throw new Rejection('Activity not found', '8')
      this.opened.push(`${name} ${type}`)
    }
  }

  /** Handles a message of the app. Resolves to nothing where Android doesn't respond either. */
  async answer(message: string | Call): Promise<object | undefined> {
    const call: Call = typeof message === 'string' ? JSON.parse(message) : message
    const { callbackId, pluginId, methodName, options } = call
    this.calls.push(`${pluginId}.${methodName}`)
    if (methodName === 'addListener') {
      this.listeners.push(call)
      if (options.eventName === 'appRestoredResult' && this.restoredResult) this.emit('App', 'appRestoredResult', this.restoredResult)
    }
    const isTooLarge = typeof message === 'string' && message.length > longestMessage
    if (this.crash || isTooLarge || methodName.endsWith('Listener')) return undefined
    const result = await this.run(call)
    if (pluginId !== 'Camera' || !this.isShortOfMemory) return this.crash ? undefined : { ...result, callbackId }
    // Only calls that were started with Plugin.startActivityForResult are known after the restart.
    this.restoredResult = methodName === 'getPhoto' ? result : undefined
    await this.restart()
  }

  private async run({ pluginId, methodName, options }: Call): Promise<object> {
    const result = { pluginId, methodName }
    try {
      return { ...result, success: true, data: await this.plugins[`${pluginId}.${methodName}`]?.(options) }
    } catch (error) {
      const { message, code, data } = error as Rejection
      return { ...result, success: false, error: { message, code, data } }
    }
  }
}

const respond = async (folder: string, { url = '', method = 'GET', headers }: IncomingMessage) => {
  const { pathname, searchParams } = new URL(url, 'http://localhost')
  const target = searchParams.get('u')
  if (pathname === '/_capacitor_http_interceptor_' && target) {
    const { host, connection, 'accept-encoding': encoding, ...sent } = headers
    const { status, headers: received, body } = await connect(target, method, sent as Record<string, string>)
    // The server's permission for other origins isn't forwarded.
    const { 'access-control-allow-origin': grant, 'transfer-encoding': transfer, connection: kept, ...rest } = received
    return { status, headers: rest, body }
  }
  const path = decodeURIComponent(pathname)
  const isPage = !path.includes('.')
  const file = path.startsWith('/_capacitor_file_') ? path.slice('/_capacitor_file_'.length) : join(folder, isPage ? 'index.html' : path)
  return { status: 200, headers: { 'Content-Type': getMimeType(file) ?? '', 'Cache-Control': 'no-cache' }, body: await readFile(file) }
}

/** Serves the app's built files at its own origin, the phone's files, and the app's GET requests: WebViewLocalServer.java. */
export async function serve(folder: string, request: IncomingMessage, response: ServerResponse): Promise<void> {
  try {
    const { status, headers, body } = await respond(folder, request)
    response.writeHead(status, headers).end(body)
  } catch (error) {
    if ((error as { code?: string }).code === 'ENOENT') response.writeHead(404).end()
    else response.destroy()
  }
}
