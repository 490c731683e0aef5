import { Vector2 } from 'three'
import { extend } from './commands'
import type { Engine } from './engine'
import { createGesture } from './gesture'
import { navigate } from './navigation'
import { viewPoint } from './points'
import { surfaceAt } from './surface'

declare module './commands' {
  interface Commands {
    SetZoomSpeed(speed: number): void
    SetRotateSpeed(speed: number): void
    SetMouseMode(mode: 0 | 1): void
  }
  interface State {
    /** 0: the left button rotates, the middle one zooms, the right one pans. 1: right rotates, middle pans, left selects. */
    KV_MouseMode: 0 | 1
    /** The last press on the canvas, to distinguish a click from a drag. */
    KV_cPoint: PointerEvent | undefined
    /** Whether the last press was with the right button, which never selects. */
    YQ_RithtKey: boolean
    YQ_StartMouse: { x: number; y: number } | undefined
  }
}

type Action = 'turn' | 'zoom' | 'pan' | undefined
const buttons: Record<0 | 1, Action[]> = { 0: ['turn', 'zoom', 'pan'], 1: [undefined, 'pan', 'turn'] }

/** The zoom for one unit of the wheel, as a share of the view's height. By `deltaMode`: pixels, lines, pages. */
const WHEEL = [0.00025, 0.01, 0.025]

/** A finger that taps always moves a little. Movements up to this many pixels don't rotate the view. */
const SLOP = 6

/** Pointer and wheel events only record the input. The camera moves once in each animation frame. */
export function installInput(engine: Engine): void {
  const { commands, state, rig, container, renderer, overlay, frame, timeline, signal } = engine
  const canvas = renderer.domElement
  const gesture = createGesture()
  const update = (): boolean => navigate(engine, gesture)

  /** The position of each finger, or of the mouse while a button is pressed, in pixels of the window. */
  const pointers = new Map<number, Vector2>()
  let action: Action
  let tapping = false

  /** Ends an animated `ZoomFit`. Otherwise, it would revert the user's movement in the next frame. */
  const stopFlight = (): void => timeline.clear('fit')

  /** Restarts the gesture at the current pointer positions, so that the view doesn't jump when a finger is added or lifted. */
  function begin(): void {
    const [one, two] = pointers.values()
    if (!one) return
    follow(one, two)
    gesture.pinch.from = gesture.pinch.to
    gesture.pan.from.copy(gesture.pan.to)
  }

  function follow(one: Vector2, two = one): void {
    gesture.pinch.to = Math.max(1, one.distanceTo(two))
    gesture.pan.to.lerpVectors(one, two, 0.5)
  }

  function press(event: PointerEvent): void {
    const { pointerId, pointerType, button, clientX, clientY, pageX, pageY } = event
    const onLabel = overlay.domElement.contains(event.target as Node)
    if (event.target !== canvas && !onLabel) return
    state.KV_cPoint = event
    state.YQ_RithtKey = button === 2
    state.YQ_StartMouse = { x: pageX, y: pageY }
    gesture.touch = pointerType !== 'mouse'
    if (event.defaultPrevented || (state.KV_bRect && !gesture.touch)) return
    stopFlight()
    gesture.at = viewPoint(engine, clientX, clientY)
    pointers.set(pointerId, new Vector2(clientX, clientY))
    tapping = (gesture.touch || onLabel) && pointers.size === 1
    // Capturing the pointer would keep the click from a label.
    if (!tapping) canvas.setPointerCapture(pointerId)
    // A selected face of the section box can be dragged with every button.
    action = gesture.touch || state.KV_ClipBoxMode ? 'turn' : buttons[state.KV_MouseMode][button]
    if (action === 'pan' && rig.mode === 0) gesture.grabbed = surfaceAt(engine, gesture.at)
    begin()
  }

  function move(event: PointerEvent): void {
    const { pointerId, clientX, clientY } = event
    // The button was released outside the window.
    if (!event.buttons) release(event)
    const pointer = pointers.get(pointerId)
    if (!pointer) return
    const { clientWidth: width, clientHeight: height } = canvas
    const by = new Vector2(clientX, clientY).sub(pointer)
    if (tapping) {
      if (by.length() < SLOP) return
      tapping = false
      canvas.setPointerCapture(pointerId)
      // Start rotating from here, so that the view doesn't jump.
      const slack = by.clone().setLength(SLOP)
      pointer.add(slack)
      by.sub(slack)
    }
    pointer.add(by)
    const [one, two] = pointers.values()
    if (one && (two || action === 'pan')) follow(one, two)
    else if (action === 'zoom') gesture.zoom += by.y / height
    else if (action === 'turn') gesture.turn.add(by.set(by.x, -by.y).divideScalar(width / 2))
    frame.run(update)
  }

  function release({ pointerId }: PointerEvent): void {
    if (pointers.delete(pointerId)) begin()
  }

  function wheel(event: WheelEvent): void {
    event.preventDefault()
    stopFlight()
    gesture.at = viewPoint(engine, event.clientX, event.clientY)
    gesture.zoom += event.deltaY * (WHEEL[event.deltaMode] ?? 0)
    frame.run(update)
  }

  // On the container, because labels are beside the canvas, and so that tools on the canvas handle the events first.
  container.addEventListener('pointerdown', press, { signal })
  container.addEventListener('pointermove', move, { signal })
  container.addEventListener('pointerup', release, { signal })
  container.addEventListener('pointercancel', release, { signal })
  container.addEventListener('wheel', wheel, { signal, passive: false })
  container.addEventListener('contextmenu', event => event.preventDefault(), { signal })
  // On Windows, a drag with the middle button would scroll the page around the viewer.
  container.addEventListener('mousedown', event => event.button === 1 && event.preventDefault(), { signal })

  extend(state, { KV_MouseMode: 0, KV_cPoint: undefined, YQ_RithtKey: false, YQ_StartMouse: undefined })
  extend(commands, {
    SetZoomSpeed(speed) {
      gesture.zoomSpeed = speed
    },
    SetRotateSpeed(speed) {
      gesture.rotateSpeed = speed
    },
    SetMouseMode(mode) {
      state.KV_MouseMode = mode
    }
  })
}
