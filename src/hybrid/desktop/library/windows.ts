/** Windows over the whole page: other pages, pictures and videos. */
import './windows.css'
import { showMessage } from '@/runtime/dialogs'
import { webAddress } from '@/runtime/webview'

export interface Frame {
  /** An address of the web; any other isn't opened. */
  url: string
  title?: string
  /** As styles tell them. */
  width?: string
  height?: string
}

export const make = <K extends keyof HTMLElementTagNameMap>(
  tag: K,
  properties: Partial<HTMLElementTagNameMap[K]>
): HTMLElementTagNameMap[K] => Object.assign(document.createElement(tag), properties)

/** Stands over everything until it is closed, which Esc does too. */
export function openWindow(title: string, width: string, height: string, content: HTMLElement) {
  const dialog = make('dialog', { className: 'desk-window', ariaLabel: title })
  dialog.style.width = width
  dialog.style.height = height
  const close = make('button', { type: 'button', textContent: '×', ariaLabel: '关闭', onclick: () => dialog.close() })
  const head = make('header', {})
  head.append(make('h2', { textContent: title }), close)
  dialog.append(head, content)
  document.body.append(dialog)
  dialog.showModal()
  return { dialog, closed: new Promise<void>(done => dialog.addEventListener('close', () => done())) }
}

/** What a page leaves for whoever opened it. Pages of other servers leave nothing. */
function resultOf({ contentWindow }: HTMLIFrameElement): unknown {
  try {
    return contentWindow && Reflect.get(contentWindow, 'resultInfo')
  } catch {
    return undefined
  }
}

/** Shows a page, and answers what it leaves in `resultInfo` when it is closed. */
export function openPage({ url, title = '查看', width = '700px', height = '540px' }: Frame) {
  const address = webAddress(url, location.href)
  if (!address) {
    showMessage({ text: '无法打开该网页' })
    return
  }
  const frame = make('iframe', { src: address.href, title })
  const { dialog, closed } = openWindow(title, width, height, frame)
  const result = closed.then(() => {
    const left = resultOf(frame)
    dialog.remove()
    return left
  })
  return { frame, result, close: () => dialog.close() }
}
export const HtmlIframe = async (frame: Frame): Promise<unknown> => openPage(frame)?.result

/** Plays a video of the server. */
export function VideoPreview2({ url, title = '视频', loop = false }: { url: string; title?: string; loop?: boolean }): void {
  const video = make('video', { src: url, controls: true, autoplay: true, loop })
  video.onerror = () => showMessage({ text: '视频加载失败！', icon: 'error' })
  const { dialog, closed } = openWindow(title, '95vw', '95vh', video)
  void closed.then(() => dialog.remove())
}

const step = 30

/** Shows a picture, and with the arrows the others of its list. The wheel makes it larger and smaller; it can be drawn aside. */
export function PicPreview2(url: string, list: readonly string[] = [url]): void {
  const picture = make('img', { src: url, alt: '', draggable: false })
  const box = make('div', { className: 'desk-picture' })
  box.append(picture)
  const { dialog, closed } = openWindow('图片', '95vw', '95vh', box)
  void closed.then(() => dialog.remove())

  picture.onerror = () => {
    showMessage({ text: '图片加载失败！', icon: 'error' })
    dialog.close()
  }
  box.onwheel = event => {
    event.preventDefault()
    picture.style.maxWidth = picture.style.maxHeight = 'none'
    picture.style.width = `${Math.max(0, picture.width + (event.deltaY < 0 ? step : -step))}px`
  }
  let [x, y] = [0, 0]
  picture.onpointermove = ({ buttons, movementX, movementY }) => {
    if (!buttons) return
    x += movementX
    y += movementY
    picture.style.translate = `${x}px ${y}px`
  }

  let place = list.indexOf(url)
  const turn = (by: number, name: string) => {
    const arrow = make('button', { type: 'button', textContent: by < 0 ? '‹' : '›', ariaLabel: name })
    arrow.onclick = () => {
      place += by
      picture.src = list[place] ?? url
      settle()
    }
    return arrow
  }
  const [previous, next] = [turn(-1, '上一张'), turn(1, '下一张')]
  function settle(): void {
    previous.disabled = place <= 0
    next.disabled = place >= list.length - 1
  }
  settle()
  if (list.length > 1) box.append(previous, next)
}
