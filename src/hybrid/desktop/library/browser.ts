/** Browser helpers for the client's pages. */

/** Prints an element of the page by its ID, with the page's styles. */
export function printpage(id: string): void {
  const part = document.getElementById(id)
  if (!part) return
  const frame = Object.assign(document.createElement('iframe'), { title: '打印' })
  // A hidden frame wouldn't be printed.
  frame.style.cssText = 'position:fixed;width:0;height:0;border:0'
  document.body.append(frame)
  const page = frame.contentWindow
  if (!page) return
  const styles = [...document.querySelectorAll('style, link[rel="stylesheet"]')]
  page.document.head.append(...styles.map(style => page.document.importNode(style, true)))
  page.document.body.append(page.document.importNode(part, true))
  page.addEventListener('afterprint', () => frame.remove())
  // The styles are cached, but load asynchronously.
  setTimeout(() => page.print(), 100)
}

/** Shows the client on the whole screen. */
export const WEB = {
  /** Enters full screen, if the browser allows it. */
  requestFullScreen: (): Promise<void> => document.documentElement.requestFullscreen().catch(() => {}),
  /** Leaves full screen. */
  exitFullscreen: (): Promise<void> => document.exitFullscreen().catch(() => {})
}

/** Selectors of the client's frames for the models, and for the pane beside them. */
export const iframeList = ['#iframeId', '#iframeCadId'] as const

const browsers = { Opera: /Opera/, FF: /Firefox/, Chrome: /Chrome/, Safari: /Safari/, IE: /compatible.*MSIE/ }
/** Returns the client's name for the browser: "Chrome", "FF", "Safari", "Opera" or "IE". */
export const myBrowser = (agent = navigator.userAgent): string | undefined =>
  Object.entries(browsers).find(([, mark]) => mark.test(agent))?.[0]
