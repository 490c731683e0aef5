/**
 * Pictures, videos and files from the phone: taken or chosen.
 * Every function answers files ready to be sent, and none when the user leaves without a choice.
 */
import { Camera, CameraErrorCode, type MediaResult, MediaType, MediaTypeSelection } from '@capacitor/camera'
import { AndroidSettings, IOSSettings, NativeSettings } from 'capacitor-native-settings'
import { hideLoading, showConfirm, showLoading, showMessage } from './dialogs'
import { isNative } from './native'

interface Pictures {
  /** How many at most. */
  count?: number
  /** Of the JPEG, up to 100; without it the pictures stay as they are. */
  quality?: number
}

export const takePhoto = ({ quality }: Pictures = {}): Promise<File[]> =>
  isNative
    ? fromPhone(async () => [await Camera.takePhoto({ quality: quality ?? fine })])
    : fromBrowser({ accept: 'image/*', capture: 'environment' }, quality)

const selections = { image: MediaTypeSelection.Photo, video: MediaTypeSelection.Video, all: MediaTypeSelection.All }
const accepted = { image: 'image/*', video: 'video/*', all: 'image/*,video/*' }
/** Pictures, videos or both from the phone's album. */
export const chooseFromAlbum = (type: keyof typeof selections, { count = 9, quality }: Pictures = {}): Promise<File[]> =>
  isNative
    ? fromPhone(async () => {
        const options = { mediaType: selections[type], allowMultipleSelection: count > 1, limit: count, quality: quality ?? fine }
        return (await Camera.chooseFromGallery(options)).results.slice(0, count)
      })
    : fromBrowser({ accept: accepted[type], count }, quality)

export const recordVideo = (): Promise<File[]> =>
  isNative
    ? fromPhone(async () => [await Camera.recordVideo({ isPersistent: false })])
    : fromBrowser({ accept: 'video/*', capture: 'environment' })

/** Files of any kind. The web view opens the phone's own file browser, so that both sides are one. */
export const chooseFiles = (count = Number.POSITIVE_INFINITY): Promise<File[]> => fromBrowser({ count })

/** The seconds that a video lasts, or nothing when this phone can't tell. */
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

/** Explains a refused permission; inside the app the phone's settings are a tap away. */
export async function explainRefusal(title: string): Promise<void> {
  const agreed = await showConfirm({
    title,
    text: '请在系统设置中允许本应用使用',
    cancel: isNative,
    confirmText: isNative ? '设置' : '确定'
  })
  if (agreed && isNative) await NativeSettings.open({ optionAndroid: AndroidSettings.ApplicationDetails, optionIOS: IOSSettings.App })
}

/** For pictures that are to stay as they are: at 100 the phone would write them larger than its camera did. */
const fine = 90

const left: unknown[] = [CameraErrorCode.TakePhotoCancelled, CameraErrorCode.ChooseMediaCancelled, CameraErrorCode.RecordVideoCancelled]
const refused: unknown[] = [CameraErrorCode.CameraPermissionDenied, CameraErrorCode.GalleryPermissionDenied]

async function fromPhone(choose: () => Promise<MediaResult[]>): Promise<File[]> {
  showLoading('压缩中...')
  try {
    return await Promise.all((await choose()).map(readFile))
  } catch (error) {
    const { code } = error as { code?: unknown }
    if (refused.includes(code)) await explainRefusal('需要相机权限')
    else if (!left.includes(code)) showMessage({ text: '获取失败' })
    return []
  } finally {
    hideLoading()
  }
}

async function readFile({ type, webPath = '', uri = webPath }: MediaResult): Promise<File> {
  const blob = await (await fetch(webPath)).blob()
  const file = new File([blob], uri.split('/').at(-1) ?? '', { type: blob.type })
  if (type === MediaType.Video) paths.set(file, uri)
  return file
}

const paths = new WeakMap<Blob, string>()
/** Where a video lies on the phone, if it comes from there. */
export const phonePath = (file: Blob): string | undefined => paths.get(file)

interface Input {
  accept?: string
  count?: number
  /** The camera to open in place of the file browser. */
  capture?: 'environment'
}
async function fromBrowser({ count = 1, ...wanted }: Input, quality?: number): Promise<File[]> {
  const input = document.createElement('input')
  Object.assign(input, wanted, { type: 'file', multiple: count > 1, hidden: true })
  document.body.append(input)
  const given = await new Promise<File[]>(done => {
    input.onchange = () => done([...(input.files ?? [])])
    input.oncancel = () => done([])
    input.click()
  })
  input.remove()
  // To the file browser `accept` is no more than a hint.
  const kinds = (wanted.accept ?? '').split(',').map(kind => kind.replace('*', ''))
  const chosen = given.filter(({ type }) => kinds.some(kind => type.startsWith(kind)))
  if (chosen.length < given.length) showMessage({ text: '可能是文件格式不支持，再试试其他的' })
  if (chosen.length > count) showMessage({ text: `最多选择${count}个，其余的没有添加` })
  chosen.splice(count)
  if (!quality || !chosen.length) return chosen

  showLoading('压缩中...')
  const drawn: File[] = []
  // One after the other: a picture takes 50 MB and more while it is drawn.
  for (const picture of chosen) drawn.push(picture.type.startsWith('video/') ? picture : await redraw(picture, quality))
  hideLoading()
  return drawn
}

/** The web views of older iPhones draw nothing on a canvas of more points. */
const largest = 16_777_216

/** Draws a picture anew as a JPEG, which also turns it upright. What this browser can't read stays as it is. */
async function redraw(picture: File, quality: number): Promise<File> {
  try {
    const bitmap = await createImageBitmap(picture)
    const scale = Math.min(1, Math.sqrt(largest / (bitmap.width * bitmap.height)))
    const canvas = document.createElement('canvas')
    canvas.width = Math.floor(bitmap.width * scale)
    canvas.height = Math.floor(bitmap.height * scale)
    const context = canvas.getContext('2d')
    if (!context) return picture
    // A JPEG has no transparency: what lets the ground through would turn black.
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
