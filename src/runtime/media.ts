/**
 * Lets the user take or choose pictures, videos and files. Every function resolves to files that can be uploaded, or to an empty list
 * if the user cancels.
 */
import { Camera, CameraErrorCode, CameraResultType, CameraSource, type MediaResult, MediaTypeSelection } from '@capacitor/camera'
import { Capacitor } from '@capacitor/core'
import { Directory, Filesystem } from '@capacitor/filesystem'
import { AndroidSettings, IOSSettings, NativeSettings } from 'capacitor-native-settings'
import { hideLoading, showConfirm, showLoading, showMessage } from './dialogs'
import { storageRefusal, typeOf } from './files'
import { isNative, platform } from './native'
import { goOutside, rememberPages } from './outside'

interface Pictures {
  /** The highest number of files. */
  count?: number
  /** JPEG quality up to 100. Without it, pictures aren't compressed. */
  quality?: number
}

export const takePhoto = ({ quality }: Pictures = {}): Promise<File[]> =>
  isNative
    ? fromPhone(async () => [await openCamera(quality ?? defaultQuality)])
    : fromBrowser({ accept: 'image/*', capture: 'environment' }, quality)

async function openCamera(quality: number): Promise<Partial<MediaResult>> {
  if (platform !== 'android') return Camera.takePhoto({ quality })
  // Only this older function still returns the photo if Android has ended the app meanwhile: see outside.ts.
  const { path } = await Camera.getPhoto({ quality, source: CameraSource.Camera, resultType: CameraResultType.Uri })
  return { uri: path }
}

const selections = { image: MediaTypeSelection.Photo, video: MediaTypeSelection.Video, all: MediaTypeSelection.All }
const accepted = { image: 'image/*', video: 'video/*', all: 'image/*,video/*' }
/** Opens the phone's album for pictures, videos or both. */
export const chooseFromAlbum = (type: keyof typeof selections, { count = 9, quality }: Pictures = {}): Promise<File[]> =>
  isNative
    ? fromPhone(async () => {
        const options = { mediaType: selections[type], allowMultipleSelection: count > 1, limit: count, quality: quality ?? defaultQuality }
        return (await Camera.chooseFromGallery(options)).results.slice(0, count)
      })
    : fromBrowser({ accept: accepted[type], count }, quality)

export const recordVideo = (): Promise<File[]> =>
  isNative
    ? fromPhone(async () => [await Camera.recordVideo({ isPersistent: false })])
    : fromBrowser({ accept: 'video/*', capture: 'environment' })

/** Opens the file browser. Web views open the phone's own, so phones need no other code than browsers. */
export const chooseFiles = (count = Number.POSITIVE_INFINITY): Promise<File[]> => fromBrowser({ count })

/** Resolves to the length of a video in seconds, or to `undefined` if the phone can't read it. */
export function videoLength(video: File): Promise<number | undefined> {
  const player = document.createElement('video')
  const url = URL.createObjectURL(video)
  return new Promise<number | undefined>(done => {
    player.onloadedmetadata = () => done(Number.isFinite(player.duration) ? player.duration : undefined)
    player.onerror = () => done(undefined)
    player.preload = 'metadata'
    player.src = url
  }).finally(() => URL.revokeObjectURL(url))
}

/** Tells the user that a permission is missing. In the installed app, a button opens the phone's settings. */
export async function explainRefusal(title: string): Promise<void> {
  const agreed = await showConfirm({
    title,
    text: isNative ? '请在系统设置中允许本应用使用' : '请在浏览器的网站设置中允许使用',
    cancel: isNative,
    confirmText: isNative ? '设置' : '确定'
  })
  if (!agreed || !isNative) return
  // iPhones end the app when the user changes one of its permissions.
  rememberPages()
  await NativeSettings.open({ optionAndroid: AndroidSettings.ApplicationDetails, optionIOS: IOSSettings.App })
}

/** The quality for uncompressed pictures. At 100, files would be larger than the camera's original. */
const defaultQuality = 90

const cancelledCodes: unknown[] = [
  CameraErrorCode.TakePhotoCancelled,
  CameraErrorCode.ChooseMediaCancelled,
  CameraErrorCode.RecordVideoCancelled,
  'User cancelled photos app'
]
/** The missing permission for each error code. `getPhoto` has only messages. */
const refusals: Record<string, string> = {
  [CameraErrorCode.CameraPermissionDenied]: '需要相机权限',
  'User denied access to camera': '需要相机权限',
  [CameraErrorCode.GalleryPermissionDenied]: '需要相册权限'
}

async function fromPhone(choose: () => Promise<Partial<MediaResult>[]>): Promise<File[]> {
  const read = async () => Promise.all((await goOutside(choose)).map(({ uri = '' }) => readPhoneFile(uri)))
  showLoading('压缩中...')
  try {
    // Hide the loading mask before a dialog opens: it would block the dialog.
    return await read().finally(hideLoading)
  } catch (error) {
    const { message, code = message } = error as { message: string; code?: string }
    const refusal = refusals[code]
    if (refusal) await explainRefusal(refusal)
    else if (!cancelledCodes.includes(code)) showMessage({ text: storageRefusal(error) ?? '获取失败' })
    return []
  }
}

/** Reads a file at a path of the phone. Rejects if it is no longer there. */
export async function readPhoneFile(path: string, name = path.split('/').at(-1) ?? ''): Promise<File> {
  const response = await fetch(Capacitor.convertFileSrc(path))
  if (response.status === 404) throw new Error(`There is no file at ${path}`)
  const blob = await response.blob()
  // On iPhones, sounds and videos come without their type. This is still so in version 9.1.0 of @capacitor/ios.
  const file = new File([blob], name, { type: blob.type || typeOf(name) })
  paths.set(file, path)
  return file
}

const paths = new WeakMap<Blob, string>()
/** Returns the path of a file on the phone, if it was read there. */
export const phonePath = (file: Blob): string | undefined => paths.get(file)

/** Deletes a photo from the app's own folder, where Android leaves each one that was taken. Other files aren't touched. */
export function discardPhoto(file: Blob): void {
  const [path] = /Pictures\/JPEG_[^/]+$/.exec(phonePath(file) ?? '') ?? []
  if (path && platform === 'android') void Filesystem.deleteFile({ path, directory: Directory.External }).catch(() => undefined)
}

interface Input {
  accept?: string
  count?: number
  /** Opens the camera instead of the file browser. */
  capture?: 'environment'
}
async function fromBrowser({ count = 1, ...wanted }: Input, quality?: number): Promise<File[]> {
  const input = document.createElement('input')
  Object.assign(input, wanted, { type: 'file', multiple: count > 1, hidden: true })
  document.body.append(input)
  const choose = () =>
    new Promise<File[]>(done => {
      input.onchange = () => done([...(input.files ?? [])])
      input.oncancel = () => done([])
      input.click()
    })
  const given = await goOutside(choose)
  input.remove()
  // File browsers treat `accept` only as a hint.
  const kinds = (wanted.accept ?? '').split(',').map(kind => kind.replace('*', ''))
  const chosen = given.filter(({ type }) => kinds.some(kind => type.startsWith(kind)))
  if (chosen.length < given.length) showMessage({ text: '可能是文件格式不支持，再试试其他的' })
  if (chosen.length > count) showMessage({ text: `最多选择${count}个，其余的没有添加` })
  chosen.splice(count)
  if (!quality || !chosen.length) return chosen

  showLoading('压缩中...')
  const drawn: File[] = []
  // Sequentially, because a picture needs 50 MB and more while it is redrawn.
  for (const picture of chosen) drawn.push(picture.type.startsWith('video/') ? picture : await redraw(picture, quality))
  hideLoading()
  return drawn
}

/** The web views of older iPhones leave a larger canvas blank. In pixels. */
const maxPixels = 16_777_216

/** Re-encodes a picture as JPEG, which also applies its orientation. Returns formats that the browser can't read unchanged. */
async function redraw(picture: File, quality: number): Promise<File> {
  try {
    const bitmap = await createImageBitmap(picture)
    const scale = Math.min(1, Math.sqrt(maxPixels / (bitmap.width * bitmap.height)))
    const canvas = document.createElement('canvas')
    canvas.width = Math.floor(bitmap.width * scale)
    canvas.height = Math.floor(bitmap.height * scale)
    const context = canvas.getContext('2d')
    if (!context) return picture
    // JPEG has no transparency: transparent areas would turn black.
    context.fillStyle = '#fff'
    context.fillRect(0, 0, canvas.width, canvas.height)
    context.drawImage(bitmap, 0, 0, canvas.width, canvas.height)
    bitmap.close()
    const blob = await new Promise<Blob | null>(done => canvas.toBlob(done, 'image/jpeg', quality / 100))
    return blob ? new File([blob], picture.name.replace(/(\.\w+)?$/, '.jpg'), { type: blob.type }) : picture
  } catch {
    return picture
  }
}
