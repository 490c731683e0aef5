/** Lets the user move and resize boxes on a page. */

/** Tracks the pointer from a press on the handle until it is released. */
function follow(handle: HTMLElement, press: (event: PointerEvent) => { move(event: PointerEvent): void; end?(): void }): void {
  handle.style.touchAction = 'none'
  handle.onpointerdown = event => {
    // Keeps fields within the handle usable.
    if ((event.target as Element).closest('input, textarea, button, select')) return
    const { move, end } = press(event)
    handle.setPointerCapture(event.pointerId)
    handle.onpointermove = move
    handle.onpointerup = handle.onpointercancel = () => {
      handle.onpointermove = handle.onpointerup = handle.onpointercancel = null
      end?.()
    }
  }
}

/** In pixels, before and after the move */
interface Moved {
  oldLeft: number
  oldTop: number
  newLeft: number
  newTop: number
}
/** Lets the user move a box by its handle. `fn` receives its position before and after. */
export const DivMove = (handle: HTMLElement, box: HTMLElement = handle, fn?: (box: HTMLElement, moved: Moved) => void): void =>
  follow(handle, start => {
    const { offsetLeft: oldLeft, offsetTop: oldTop } = box
    return {
      move({ clientX, clientY }) {
        box.style.margin = '0'
        box.style.left = `${oldLeft + clientX - start.clientX}px`
        box.style.top = `${oldTop + clientY - start.clientY}px`
      },
      end: () => fn?.(box, { oldLeft, oldTop, newLeft: box.offsetLeft, newTop: box.offsetTop })
    }
  })

interface Resized {
  oldWidth: number
  oldHeight: number
  newWidth: number
  newHeight: number
}
/** Lets the user resize a box by its handle. `fn` receives its size before and after. */
export const DivResize = (handle: HTMLElement, box: HTMLElement, fn?: (box: HTMLElement, resized: Resized) => void): void =>
  follow(handle, start => {
    const { offsetWidth: oldWidth, offsetHeight: oldHeight } = box
    return {
      move({ clientX, clientY }) {
        box.style.width = `${Math.max(0, oldWidth + clientX - start.clientX)}px`
        box.style.height = `${Math.max(0, oldHeight + clientY - start.clientY)}px`
      },
      end: () => fn?.(box, { oldWidth, oldHeight, newWidth: box.offsetWidth, newHeight: box.offsetHeight })
    }
  })
