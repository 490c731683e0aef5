import { extend } from '../commands'
import type { Engine } from '../engine'

declare module '../commands' {
  interface Commands {
    /**
     * Returns the keys of the elements that are visible in a rectangle of the window, joined by "#", or `undefined` while a package is
     * loading.
     */
    RectCheck(left: number, top: number, width: number, height: number): string | undefined
    /** Lets the mouse draw selection rectangles instead of moving the camera. `OnElementSelected` gets the elements in each. */
    StartRectCheck(): void
    CloseRectCheck(): void
  }
  interface State {
    KV_bRect: boolean
    /** Whether the user is drawing a rectangle. */
    KV_bRecting: boolean
  }
}

/** Number of layers in which a selection rectangle finds elements that are hidden behind others. */
const LAYERS = 5

export function installRectangle({ commands, state, container, renderer, picker, signal }: Engine): void {
  const canvas = renderer.domElement
  const outline = createOutline()
  let from: PointerEvent | undefined

  function find({ left, top, right, bottom }: DOMRect, layers: number): string | undefined {
    if (!state.KV_needUpdate) return
    const view = canvas.getBoundingClientRect()
    const within = (place: number, end: number): number => Math.round(Math.min(Math.max(place, 0), end))
    const [x0, x1] = [within(left - view.left, view.width), within(right - view.left, view.width)] as const
    const [y0, y1] = [within(top - view.top, view.height), within(bottom - view.top, view.height)] as const
    if (x0 === x1 || y0 === y1) return ''
    const found = picker.within({ left: x0, top: y0, width: x1 - x0, height: y1 - y0 }, layers)
    // The parts of an element that exporters have split share its key.
    return [...new Set(found.map(({ key }) => key))].join('#')
  }

  function press(event: PointerEvent): void {
    if (event.pointerType !== 'mouse' || event.button !== 0 || !state.KV_bRect || state.KV_bRecting) return
    state.KV_bRecting = true
    canvas.setPointerCapture(event.pointerId)
    from = event
  }

  function move(event: PointerEvent): void {
    if (!from) return
    if (event.buttons & 1) draw(from, event)
    // The button was released outside the window.
    else end()
  }

  function draw(from: PointerEvent, to: PointerEvent): void {
    const view = container.getBoundingClientRect()
    Object.assign(outline.style, {
      left: `${Math.min(from.clientX, to.clientX) - view.left}px`,
      top: `${Math.min(from.clientY, to.clientY) - view.top}px`,
      width: `${Math.abs(from.clientX - to.clientX)}px`,
      height: `${Math.abs(from.clientY - to.clientY)}px`
    })
    container.append(outline)
  }

  function release(event: PointerEvent): void {
    const drawn = from && outline.isConnected ? outline.getBoundingClientRect() : undefined
    end()
    if (!drawn) return
    // Prevents the click that would follow.
    event.preventDefault()
    commands.OnElementSelected(find(drawn, LAYERS) ?? '')
  }

  function end(): void {
    if (from) state.KV_bRecting = false
    from = undefined
    outline.remove()
  }

  canvas.addEventListener('pointerdown', press, { signal })
  canvas.addEventListener('pointermove', move, { signal })
  canvas.addEventListener('pointerup', release, { signal })
  canvas.addEventListener('pointercancel', end, { signal })
  signal.addEventListener('abort', end)

  extend(state, { KV_bRect: false, KV_bRecting: false })
  extend(commands, {
    RectCheck: (left, top, width, height) => find(new DOMRect(left, top, width, height), 1),
    StartRectCheck() {
      state.KV_bRect = true
    },
    CloseRectCheck() {
      state.KV_bRect = false
      state.KV_bRecting = false
    }
  })
}

function createOutline(): HTMLElement {
  const outline = document.createElement('div')
  outline.className = 'tempDiv'
  Object.assign(outline.style, {
    position: 'absolute',
    boxSizing: 'border-box',
    border: '1px dashed #2b6cf6',
    background: 'rgb(43 108 246 / 0.12)',
    pointerEvents: 'none'
  })
  return outline
}
