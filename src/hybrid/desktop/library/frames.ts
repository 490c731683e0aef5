/** Opens other pages in windows, including standard pages of the client. */
import type { FileRecord } from '@/entities/file'
import { pageAddress } from '@/runtime/address'
import { showMessage } from '@/runtime/dialogs'
import { openDialog } from '@/runtime/present'
import { openOutside, webAddress } from '@/runtime/webview'
import { serve, waitFor } from './framePage'
import { fromHost, host } from './host'
import CodeWindow from './windows/CodeWindow.vue'
import FrameWindow from './windows/FrameWindow.vue'
import type { WindowLook } from './windows/look'

export interface Frame extends WindowLook {
  /** A web URL. Others aren't opened. */
  url: string
  /** CSS class of the frame */
  name?: string
  /** Name of the global variable with the page's result */
  result?: string
  /** Whether only 确定 returns the result. Otherwise closing the window does, too. */
  decides?: boolean
  /** Called when the page's window exists. The page may still be loading. */
  opened?(page: Window, close: () => void): void
}

/** Resolves to the result of the page when it is closed. Until then, the page can request the session, as those with models do. */
export async function openFrame(frame: Frame): Promise<unknown> {
  const address = webAddress(frame.url, location.href)
  if (!address) return showMessage({ text: '无法打开该网页' })
  let stop = (): void => {}
  const opened = (page: Window, close: () => void): void => {
    stop = serve(() => page, close)
    frame.opened?.(page, close)
  }
  return openDialog(FrameWindow, { frame: { height: '540px', ...frame, opened }, address: address.href }).finally(() => stop())
}

type Titled = (title: string, url: string) => Promise<unknown>
const titled =
  (look: Partial<Frame>): Titled =>
  (title, url) =>
    openFrame({ ...look, title, url })

const full = { width: '100vw', height: '100vh', deep: 1 }
const beside = { width: '500px', height: '800px', modal: false }

/** Opens other pages of the client. */
export const Tab = {
  /** Opens a page in a new browser tab. */
  new(url: string): void {
    const address = webAddress(url, location.href)
    if (address) openOutside(address)
  },
  /** Opens a page in place of this one, or in a new tab if the client does so with projects. */
  open(url: string): void {
    const address = webAddress(url, location.href)
    if (address && host.openProjectType !== 'newTab') location.assign(address)
    else Tab.new(url)
  }
}

export const frames = {
  /** Opens a page in a window. Resolves to the page's global `resultInfo` when the window is closed. */
  HtmlIframe: (frame: Frame): Promise<unknown> => openFrame({ top: '10%', ...frame }),
  /** Opens a page over the whole client. */
  HtmlIframeFull: (url: string): Promise<unknown> => openFrame({ ...full, url }),
  /** Opens a page in a window that covers 90% of the client. */
  HtmlIframe90: titled({ width: '90%', height: '90%' }),
  /** Opens a page in a window 700 pixels wide. */
  HtmlIframe700: titled({ width: '700px', height: '800px' }),
  /** Opens a page in a window 500 pixels wide. The page behind it stays usable. */
  HtmlIframe500: titled(beside),
  /** Does the same as `HtmlIframe500`. */
  HtmlIframe5001: titled(beside),
  /** Opens a page in a window of any size. The page behind it stays usable. */
  HtmlIframeSet: (look: WindowLook, url: string): Promise<unknown> =>
    openFrame({ title: '查看', width: '1000px', height: '700px', modal: false, ...look, url }),
  /** Opens a page in a window of any size, whose frame has a class of your own. */
  HtmlIframeSetID: (name: string, title: string, width: string, height: string, url: string): Promise<unknown> =>
    openFrame({ name, title, width, height, modal: false, url }),
  /** Opens a page in a window 500 pixels wide with 确定 and 取消. Only 确定 resolves to the page's result. */
  HtmlBtnIframe500: titled({ width: '500px', height: '800px', decides: true }),
  /** Opens a page in a window 700 pixels wide with 确定 and 取消. Only 确定 resolves to the page's result. */
  HtmlBtnIframe700: titled({ width: '700px', height: '500px', decides: true }),

  /** Opens the print editor with the template `key` and its data. */
  print: (key: string, data: unknown, type = ''): Promise<unknown> =>
    openFrame({
      ...full,
      url: pageAddress('/Tool/WordEditPage/index.html', { key, ...(type === 'setting' && { setting: 'true' }) }),
      async opened(page) {
        const init = await waitFor(page, 'init')
        if (typeof init === 'function') init(key, data)
      }
    }),
  /** Opens a print template to set it up, edit it or look at it. */
  htmlWord: (key: string, type: 'setting' | 'edit' | 'look' = 'setting', id = ''): Promise<unknown> =>
    openFrame({ ...full, url: pageAddress('/Tool/WordPage/index.html', { key, type, id }) }),
  /** Lets the user choose documents to link to the given files. Resolves to the chosen ones. */
  FileShare: (files: readonly Pick<FileRecord, 'FileID'>[]): Promise<unknown> =>
    openFrame({
      title: '关联资料',
      width: '500px',
      height: '800px',
      decides: true,
      result: 'CheckFiles',
      url: pageAddress('/Projects/DocumentFrm/FileMove', { list: files.map(({ FileID }) => FileID).join() })
    }),

  /** Shows the QR code of a URL. */
  HtmlQRCode: (title: string, address: string): Promise<unknown> => openDialog(CodeWindow, { title, address }),
  /** Shows the QR code of a record, with a button that prints it. */
  HtmlQRCode_Btn: (title: string, address: string, id: string): Promise<unknown> =>
    openDialog(CodeWindow, {
      title,
      address,
      button: '打印',
      run() {
        Tab.new(pageAddress('/Systems/Polling/PollingPrinter', { id }))
        return false
      }
    })
}

/** Opens the course of an approval in a window. */
export const InstanceInfo = (InstanceID: string, edit: boolean, isrepeal: boolean): Promise<unknown> =>
  frames.HtmlIframeSet(
    { title: '流程审核', width: '850px', height: '800px' },
    pageAddress('/Projects/WorkFlowApprovalProcess/WorkFlowInstanceInfo', {
      InstanceID,
      ProjectID: fromHost('ProjectID') ?? '',
      edit: String(edit),
      isrepeal: String(isrepeal)
    })
  )
