/**
 * The functions that the desktop client provides for the model page in its frame. The page also works in a plain browser, which uses
 * `inBrowser` instead.
 */
import type { ModelNote } from '@/api/ModelViewer'
import { openDialog } from '@/runtime/present'
import { type Frame, openFrame } from './library/frames'
import { PicPreview2, VideoPreview2 } from './library/preview'
import CodeWindow from './library/windows/CodeWindow.vue'
import { createBeside, type Pane } from './panes'

/** The URL behind a QR code, and its title. */
export interface Code {
  address: string
  name: string
  /** Saves the QR code on the server. */
  keep(): Promise<void>
}

export interface Client {
  /** Opens a page over the model. Resolves to the page's `resultInfo` when it is closed. */
  openFrame(frame: Frame): Promise<unknown>
  /** The pane beside the model, for other models or a drawing. */
  beside: Pane
  openPicture(url: string): void
  openVideo(url: string): void
  showCode(code: Code): void
  /** Shows a quality or safety issue. By default, the page's own panel does so. */
  showIssue?(ID: string): void
  /** Opens the client's forms for a new note on the model, and for a reply. */
  noteForms?: { Add(type?: unknown, data?: unknown): void; CommentAdd(note: ModelNote): void }
  /** Called with the ID of the selected model while the client compares models side by side. An empty ID means all models. */
  SectionSwitchV3?(modelID: string, kind: 'model'): void
}

/** The default functions in a browser. `place` is the element for pages beside the model. */
export const inBrowser = (place: HTMLElement): Client => ({
  openFrame,
  beside: createBeside(place),
  openPicture: url => void PicPreview2(url),
  openVideo: url => void VideoPreview2({ url, loop: true }),
  showCode: ({ keep, ...code }) => void openDialog(CodeWindow, { ...code, title: '构件二维码', button: '保存', run: keep })
})
