/** Small browser helpers of the client's pages. */

/** Prints a part of the page by itself, in the look that it has there. */
export function printpage(id: string): void {
  const part = document.getElementById(id)
  if (!part) return
  const frame = Object.assign(document.createElement('iframe'), { title: '打印' })
  // A frame without a box prints nothing.
  frame.style.cssText = 'position:fixed;width:0;height:0;border:0'
  document.body.append(frame)
  const page = frame.contentWindow
  if (!page) return
  const styles = [...document.querySelectorAll('style, link[rel="stylesheet"]')]
  page.document.head.append(...styles.map(style => page.document.importNode(style, true)))
  page.document.body.append(page.document.importNode(part, true))
  page.addEventListener('afterprint', () => frame.remove())
  // The styles are in the browser's memory, yet come after this.
  setTimeout(() => page.print(), 100)
}

/** The whole screen for the client, and back. A browser may refuse it. */
export const WEB = {
  requestFullScreen: (): Promise<void> => document.documentElement.requestFullscreen().catch(() => {}),
  exitFullscreen: (): Promise<void> => document.exitFullscreen().catch(() => {})
}

/** The frames in which the client holds its model and what stands beside it. */
export const iframeList = ['#iframeId', '#iframeCadId'] as const

const browsers = { Opera: /Opera/, FF: /Firefox/, Chrome: /Chrome/, Safari: /Safari/, IE: /compatible.*MSIE/ }
/** Under the name that the client has for it. */
export const myBrowser = (agent = navigator.userAgent): string | undefined =>
  Object.entries(browsers).find(([, mark]) => mark.test(agent))?.[0]
