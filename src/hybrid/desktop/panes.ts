/** Places in the client for another page of its server: other models, or a drawing. It speaks with the same server, as the same user. */
import './panes.css'
import { download, toAttachment } from '@/components/files/attachments'
import { saveFile } from '@/runtime/files'
import { answerPage, webAddress } from '@/runtime/webview'
import { openFrame } from './library/frames'
import { session } from './library/host'

/** A place in the client for one page at a time. */
export interface Pane {
  page(): Window | undefined
  /** Shows another page there. */
  open(url: string): Window | undefined | Promise<Window | undefined>
}

/** Answers a page that may ask whose requests it sends, until the returned function is called. */
export const serve = (page: () => Window | null | undefined, leave: () => void): (() => void) =>
  answerPage(page, {
    session: () => session,
    leave,
    open: file => void download(toAttachment(file as object)),
    save: file => void saveFile(file)
  })

/** A page within an element, which is empty while no page is open. */
export function createBeside(place: HTMLElement): Pane {
  place.classList.add('desk-beside')
  const frame = document.createElement('iframe')
  frame.title = '分屏'
  const button = document.createElement('button')
  Object.assign(button, { type: 'button', textContent: '×', ariaLabel: '关闭分屏', onclick: () => place.replaceChildren() })
  const page = (): Window | undefined => frame.contentWindow ?? undefined
  serve(page, () => place.replaceChildren())
  return {
    page,
    open(url) {
      const address = webAddress(url, location.href)
      if (!address) return
      // A page that is taken off the document ends, and its window with it.
      place.replaceChildren()
      frame.src = address.href
      place.append(frame, button)
      return page()
    }
  }
}

/** Returns a frame of this page, or of the pages around it, as far as they belong to the same site. */
function findFrame(selector: string, within: Window = window): HTMLIFrameElement | undefined {
  try {
    const found = within.document.querySelector<HTMLIFrameElement>(selector)
    if (found || within.parent === within) return found ?? undefined
    return findFrame(selector, within.parent)
  } catch {
    return
  }
}

/** The frame that the client has for such a page, by its selector. Without one the page opens in a window over the client. */
export function createClientPane(selector: string, title: string): Pane {
  let shown: Window | undefined
  let stop = (): void => {}
  const frame = () => findFrame(selector)
  return {
    page: () => frame()?.contentWindow ?? shown,
    open(url) {
      const [element, address] = [frame(), webAddress(url, location.href)]
      if (!address) return
      stop()
      if (element) {
        stop = serve(
          () => element.contentWindow,
          () => {
            element.src = 'about:blank'
          }
        )
        // Until then the window still has the page that was there before.
        const loaded = new Promise(done => element.addEventListener('load', done, { once: true }))
        element.src = address.href
        return loaded.then(() => element.contentWindow ?? undefined)
      }
      return new Promise(done => {
        const opened = (page: Window, close: () => void): void => {
          stop = serve(() => page, close)
          shown = page
          done(page)
        }
        void openFrame({ url, title, width: '90%', height: '90%', modal: false, opened }).finally(() => {
          shown = undefined
          stop()
        })
      })
    }
  }
}
