/**
 * What the desktop client does for the model page that it holds in a frame. A plain browser does it in ways of its own, so
 * that the page stands by itself too.
 */
import { attachment, download } from '@/components/files/attachments'
import { saveFile } from '@/runtime/files'
import { present } from '@/runtime/present'
import { answerPage, type Session } from '@/runtime/webview'
import { type Frame, openFrame } from './library/frames'
import { PicPreview2, VideoPreview2 } from './library/preview'
import CodeWindow from './library/windows/CodeWindow.vue'

/** The code that leads to something, and what it is called. */
export interface Code {
  address: string
  name: string
  /** Keeps a record of it. */
  keep(): Promise<void>
}

export interface Client {
  /** Shows a page over the model. Answers what the page leaves in `resultInfo` when it is closed. */
  openFrame(frame: Frame): Promise<unknown>
  /** Opens a page of the server beside the model: another model, or a drawing. */
  openBeside(url: string): Promise<Window | undefined>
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
  openFrame,
  openBeside: url =>
    new Promise(done => {
      let stop: (() => void) | undefined
      const opened = (page: Window, leave: () => void): void => {
        stop = answerPage(() => page, {
          session: () => session,
          leave,
          open: file => void download(attachment(file as object)),
          save: file => void saveFile(file)
        })
        done(page)
      }
      void openFrame({ url, title: '分屏', width: '96vw', height: '94vh', opened }).then(() => {
        stop?.()
        done(undefined)
      })
    }),
  openPicture: url => void PicPreview2(url),
  openVideo: url => void VideoPreview2({ url, loop: true }),
  showCode: ({ keep, ...code }) => void present(CodeWindow, { ...code, title: '构件二维码', button: '保存', run: keep })
})
