/** A second page beside the model: other models, or a drawing. It speaks with the same server, as the same user. */
import './secondPage.css'
import { download, toAttachment } from '@/components/files/attachments'
import { saveFile } from '@/runtime/files'
import { answerPage, type Session, webAddress } from '@/runtime/webview'
import type { Pane } from './modelBridge'

/** Answers a page that may ask whose calls it sends. */
export const serve = (page: () => Window | null | undefined, session: Session, leave: () => void): (() => void) =>
  answerPage(page, {
    session: () => session,
    leave,
    open: file => void download(toAttachment(file as object)),
    save: file => void saveFile(file)
  })

/** `place` is empty while no page is open. */
export function createBeside(place: HTMLElement, session: Session): Pane {
  place.classList.add('desk-beside')
  const frame = document.createElement('iframe')
  frame.title = '分屏'
  const button = document.createElement('button')
  Object.assign(button, { type: 'button', textContent: '×', ariaLabel: '关闭分屏', onclick: () => place.replaceChildren() })
  const page = (): Window | undefined => frame.contentWindow ?? undefined
  serve(page, session, () => place.replaceChildren())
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
