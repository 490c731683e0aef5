/** Functions that run in the page. Their source is put into it before the app, so they can call nothing but each other. */

/** What the test reads and sets in the page. */
interface Shared {
  errors: string[]
  /** The URLs of sounds and videos that were played. */
  played: string[]
  /** The name of the photo that every file input receives. */
  photoName: string
}

/** Records errors, also those of frames, and answers every file input with a photo. */
export function prepare(): void {
  const shared = top as unknown as Shared
  if (top === window) Object.assign(shared, { errors: [], played: [], photoName: '现场.jpg' } satisfies Shared)
  const { errors, played } = shared
  addEventListener('error', ({ message }) => {
    // No error: the rest of the layout follows in the next frame.
    if (!message.startsWith('ResizeObserver loop')) errors.push(message)
  })
  addEventListener('unhandledrejection', ({ reason }) => errors.push(String(reason)))
  console.error = (...args) => errors.push(args.join(' '))
  HTMLInputElement.prototype.click = async function () {
    const photo = await new Promise<Blob | null>(done => document.createElement('canvas').toBlob(done, 'image/jpeg'))
    const chosen = new DataTransfer()
    if (photo) chosen.items.add(new File([photo], shared.photoName, { type: photo.type }))
    this.files = chosen.files
    this.dispatchEvent(new Event('change'))
  }
  HTMLMediaElement.prototype.play = async function () {
    played.push(this.src)
  }
}

/** Older versions of WebKit have a margin around buttons. As the first layer, this one gives way to every style of the app. */
export function addOldStyles(): void {
  const style = document.createElement('style')
  style.textContent = '@layer old { button { margin: 2px } }'
  document.documentElement.prepend(style)
}

function isVisible(element: Element): boolean {
  return element.getClientRects().length > 0 && getComputedStyle(element).visibility === 'visible'
}

/** Returns the texts of menus, forms and dialogs, each with its number of lines. */
function readTexts(): string[] {
  const texts: string[] = []
  for (const box of document.querySelectorAll('.menu, .form, .van-popup:not(.van-toast)')) {
    const nodes = document.createTreeWalker(box, NodeFilter.SHOW_TEXT)
    for (let node = nodes.nextNode(); node; node = nodes.nextNode()) {
      const { parentElement, textContent } = node
      if (!parentElement || !textContent?.trim() || !isVisible(parentElement)) continue
      const range = document.createRange()
      range.selectNode(node)
      const lines = new Set([...range.getClientRects()].map(({ top }) => Math.round(top))).size
      const isCut = getComputedStyle(parentElement).overflowX === 'hidden' && parentElement.scrollWidth > parentElement.clientWidth
      // Times differ between two tours, so digits are replaced.
      texts.push(`${textContent.replace(/\d/g, '0')}: ${lines}${isCut ? ', cut' : ''}`)
    }
  }
  return texts
}

/** Whether the page has loaded, and no transition is running. */
function isStill(): boolean {
  return !document.querySelector('.page:not(.under) [aria-busy=true], [class*=enter-active], [class*=leave-active]')
}

/**
 * Taps the first visible element that contains the text, or types into it. Returns the texts that stood on the page, or nothing
 * if the element is missing or the page still loads or moves.
 */
export function use(selector: string, text: string, typed?: string): string[] | undefined {
  const elements = [...document.querySelectorAll<HTMLElement>(selector)]
  const element = elements.find(one => isVisible(one) && one.textContent.includes(text))
  if (!element || !isStill()) return
  const texts = readTexts()
  element.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }))
  if (typed) Object.assign(element, { value: typed }).dispatchEvent(new Event('input', { bubbles: true }))
  else element.click()
  return texts
}

/** Whether the canvas shows a model: the image of an empty one is small. */
export function isModelDrawn(): boolean {
  const canvas = document.querySelector('iframe')?.contentDocument?.querySelector('canvas')
  return (canvas?.toDataURL().length ?? 0) > 20_000
}

/** Ends a voice note when it is a second long. */
export function releaseRecorder(): boolean {
  const isLong = document.querySelector('.recorder [role=timer]')?.textContent === '00:01'
  if (isLong) document.querySelector('.recorder .hold')?.dispatchEvent(new PointerEvent('pointerup'))
  return isLong
}

/** Returns the URL of the last sound or video that was played. */
export const lastPlayed = (): string | undefined => (window as unknown as Shared).played.at(-1)

/** Returns what a failed test tells about the page. */
export function describePage(): string {
  return document.querySelector('.page:not(.under)')?.textContent.slice(0, 1000) ?? ''
}

export const functions: string = [
  prepare,
  addOldStyles,
  isVisible,
  readTexts,
  isStill,
  use,
  isModelDrawn,
  releaseRecorder,
  lastPlayed,
  describePage
]
  .map(each => `window.${each.name} = ${each}`)
  .join('\n')
