/**
 * What the desktop client does for the model page that it holds in a frame. A plain browser does it in ways of its own, so
 * that the page stands by itself too.
 */
import { attachment, download } from '@/components/files/attachments'
import { saveFile } from '@/runtime/files'
import { answerPage, type Session } from '@/runtime/webview'
import { type Code, showCode } from './library/codeWindow'
import { type Frame, HtmlIframe, openPage, PicPreview2, VideoPreview2 } from './library/windows'

export interface Client {
  /** Shows a page over the model. Answers what the page leaves in `resultInfo` when it is closed. */
  openFrame(frame: Frame): Promise<unknown>
  /** Opens a page of the server beside the model: another model, or a drawing. */
  openBeside(url: string): Window | undefined
  openPicture(url: string): void
  openVideo(url: string): void
  showCode(code: Code): void
  /** Shows a quality or safety issue; without it the page's own panel does. */
  showIssue?(ID: string): void
  /** Takes the model that is chosen while the client compares models side by side; no ID means all. */
  SectionSwitchV3?(modelID: string, kind: 'model'): void
}

/** The viewer beside the model speaks with the same server, as the same user. */
export const inBrowser = (session: Session): Client => ({
  openFrame: HtmlIframe,
  openBeside(url) {
    const page = openPage({ url, title: '分屏', width: '96vw', height: '94vh' })
    if (!page) return
    const stop = answerPage(() => page.frame.contentWindow, {
      session: () => session,
      leave: page.close,
      open: file => void download(attachment(file as object)),
      save: file => void saveFile(file)
    })
    void page.result.then(stop)
    return page.frame.contentWindow ?? undefined
  },
  openPicture: url => PicPreview2(url),
  openVideo: url => VideoPreview2({ url, loop: true }),
  showCode
})
