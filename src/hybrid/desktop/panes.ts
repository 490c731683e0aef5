/** Panes for other pages of the server: other models, or a drawing. They use the same session. */
import './panes.css'
import { showError } from '@/runtime/dialogs'
import { webAddress } from '@/runtime/webview'
import { serve } from './library/framePage'
import { openFrame } from './library/frames'
import { session } from './library/host'

/** A place in the client that shows one page at a time. */
export interface Pane {
  page(): Window | undefined
  /** Opens a page, which replaces the current one. */
  open(url: string): Window | undefined | Promise<Window | undefined>
}

/**
 * Returns the URL of a page. Pages with models must be on the client's own site, because those of others can't use the session. If the
 * server is elsewhere, the site may lack them: reports that instead of opening an empty frame.
 */
async function findPage(url: string): Promise<URL | undefined> {
  const address = webAddress(url, location.href)
  const mayBeMissing = address?.origin === location.origin && !session.BaseUrl.startsWith(location.origin)
  if (!mayBeMissing || (await fetch(address, { method: 'HEAD' })).ok) return address
  console.error(`${address.href} is missing: the client's site must have the viewer of ${session.BaseUrl}.`)
  showError('模型页面没有打开')
}

/** Creates a pane within an element, which is empty while no page is open. */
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
    async open(url) {
      const address = await findPage(url)
      if (!address) return
      // Removing the frame from the document unloads its page.
      place.replaceChildren()
      frame.src = address.href
      place.append(frame, button)
      return page()
    }
  }
}

/** Finds a frame in this page or in its parent pages, as far as they have the same origin. */
function findFrame(selector: string, within: Window = window): HTMLIFrameElement | undefined {
  try {
    const found = within.document.querySelector<HTMLIFrameElement>(selector)
    if (found || within.parent === within) return found ?? undefined
    return findFrame(selector, within.parent)
  } catch {
    return
  }
}

/** Returns the client's pane with this selector. If there is none, pages open in a window over the client. */
export function createClientPane(selector: string, title: string): Pane {
  let shown: Window | undefined
  let stop = (): void => {}
  const frame = () => findFrame(selector)
  return {
    page: () => frame()?.contentWindow ?? shown,
    async open(url) {
      const address = await findPage(url)
      if (!address) return
      const element = frame()
      stop()
      if (element) {
        stop = serve(
          () => element.contentWindow,
          () => {
            element.src = 'about:blank'
          }
        )
        // Until the frame has loaded, its window contains the previous page.
        const loaded = new Promise(done => element.addEventListener('load', done, { once: true }))
        element.src = address.href
        return loaded.then(() => element.contentWindow ?? undefined)
      }
      return new Promise(done => {
        const opened = (page: Window): void => {
          shown = page
          done(page)
        }
        void openFrame({ url, title, width: '90%', height: '90%', modal: false, opened }).finally(() => {
          shown = undefined
        })
      })
    }
  }
}
