/**
 * What the desktop client does for the model page that it holds in a frame. A plain browser does it in ways of its own, so
 * that the page stands by itself too.
 */
import type { ModelNote } from '@/api/ModelViewer'
import { openDialog } from '@/runtime/present'
import { type Frame, openFrame } from './library/frames'
import { PicPreview2, VideoPreview2 } from './library/preview'
import CodeWindow from './library/windows/CodeWindow.vue'
import { createBeside, type Pane, serve } from './panes'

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
  /** Beside the model stands another page of the server: other models, or a drawing. */
  beside: Pane
  openPicture(url: string): void
  openVideo(url: string): void
  showCode(code: Code): void
  /** Shows a quality or safety issue; without it the page's own panel does. */
  showIssue?(ID: string): void
  /** The client's forms for a new note on the model, and for a reply to one. */
  noteForms?: { Add(type?: unknown, data?: unknown): void; CommentAdd(note: ModelNote): void }
  /** Takes the model that is chosen while the client compares models side by side; no ID means all. */
  SectionSwitchV3?(modelID: string, kind: 'model'): void
}

/** `place` is the element for pages beside the model. */
export const inBrowser = (place: HTMLElement): Client => ({
  async openFrame(frame) {
    let stop = (): void => {}
    const opened = (page: Window, leave: () => void): void => {
      stop = serve(() => page, leave)
    }
    return openFrame({ ...frame, opened }).finally(() => stop())
  },
  beside: createBeside(place),
  openPicture: url => void PicPreview2(url),
  openVideo: url => void VideoPreview2({ url, loop: true }),
  showCode: ({ keep, ...code }) => void openDialog(CodeWindow, { ...code, title: '构件二维码', button: '保存', run: keep })
})
