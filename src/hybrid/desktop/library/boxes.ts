/** Boxes that stand over a page: moved by their heads, and made larger at a corner. */

/** Follows the pointer from a press on the handle until it is let go. */
function follow(handle: HTMLElement, press: (event: PointerEvent) => (event: PointerEvent) => void): void {
  handle.style.touchAction = 'none'
  handle.onpointerdown = event => {
    // What is typed into stays usable.
    if ((event.target as Element).closest('input, textarea, button, select')) return
    const move = press(event)
    handle.setPointerCapture(event.pointerId)
    handle.onpointermove = move
    handle.onpointerup = handle.onpointercancel = () => {
      handle.onpointermove = null
    }
  }
}

export const DivMove = (handle: HTMLElement, box: HTMLElement = handle): void =>
  follow(handle, start => {
    const { offsetLeft, offsetTop } = box
    return ({ clientX, clientY }) => {
      box.style.margin = '0'
      box.style.left = `${offsetLeft + clientX - start.clientX}px`
      box.style.top = `${offsetTop + clientY - start.clientY}px`
    }
  })

export const DivResize = (handle: HTMLElement, box: HTMLElement): void =>
  follow(handle, start => {
    const { offsetWidth, offsetHeight } = box
    return ({ clientX, clientY }) => {
      box.style.width = `${Math.max(0, offsetWidth + clientX - start.clientX)}px`
      box.style.height = `${Math.max(0, offsetHeight + clientY - start.clientY)}px`
    }
  })

/** Prints a part of the page by itself. */
export function printpage(id: string): void {
  const part = document.getElementById(id)
  if (!part) return
  const frame = document.createElement('iframe')
  frame.hidden = true
  document.body.append(frame)
  const page = frame.contentWindow
  page?.document.body.append(page.document.importNode(part, true))
  page?.addEventListener('afterprint', () => frame.remove())
  page?.print()
}
