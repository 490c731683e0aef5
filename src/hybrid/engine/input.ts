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
    /** 0: the left button turns, the middle one zooms, the right one pans. 1: right turns, middle pans, left is for selecting. */
    KV_MouseMode: 0 | 1
    /** The last press on the canvas, to tell a click from a drag. */
    KV_cPoint: PointerEvent | undefined
    /** Whether that was the right button, which never selects. */
    YQ_RithtKey: boolean
    YQ_StartMouse: { x: number; y: number } | undefined
  }
}

type Action = 'turn' | 'zoom' | 'pan' | undefined
const buttons: Record<0 | 1, Action[]> = { 0: ['turn', 'zoom', 'pan'], 1: [undefined, 'pan', 'turn'] }

/** Share of the view's height that the wheel stands for, by the unit in which it counts: pixels, lines, pages. */
const WHEEL = [0.00025, 0.01, 0.025]

/** A tapping finger never keeps quite still: so many pixels don't turn the view yet. */
const SLOP = 6

/** Pointers and wheel only record what is asked for; the camera moves once a frame. */
export function installInput(engine: Engine): void {
  const { commands, state, rig, container, renderer, overlay, frame, signal } = engine
  const canvas = renderer.domElement
  const gesture = createGesture()
  const update = (): boolean => navigate(engine, gesture)

  /** Where each finger is, or the mouse while a button is down, in pixels of the window. */
  const pointers = new Map<number, Vector2>()
  let action: Action
  let tapping = false

  /** Starts over from where the pointers are now, so that a finger more or less never makes the view jump. */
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
    gesture.at = viewPoint(engine, clientX, clientY)
    pointers.set(pointerId, new Vector2(clientX, clientY))
    tapping = (gesture.touch || onLabel) && pointers.size === 1
    // A label must get its click.
    if (!tapping) canvas.setPointerCapture(pointerId)
    action = gesture.touch ? 'turn' : buttons[state.KV_MouseMode][button]
    if (action === 'pan' && rig.mode === 0) gesture.grabbed = surfaceAt(engine, gesture.at)
    begin()
  }

  function move(event: PointerEvent): void {
    const { pointerId, clientX, clientY } = event
    // The button was let go where nobody heard it.
    if (!event.buttons) release(event)
    const pointer = pointers.get(pointerId)
    if (!pointer) return
    const { clientWidth: width, clientHeight: height } = canvas
    const by = new Vector2(clientX, clientY).sub(pointer)
    if (tapping) {
      if (by.length() < SLOP) return
      tapping = false
      canvas.setPointerCapture(pointerId)
      // The view starts to turn from here, not with a jump.
      const slack = by.clone().setLength(SLOP)
      pointer.add(slack)
      by.sub(slack)
    }
    pointer.add(by)
    const [one, two] = pointers.values()
    if (one && (two || action === 'pan')) follow(one, two)
    else if (action === 'zoom') gesture.zoom += by.y / height
    else if (action === 'turn') {
      by.set(by.x, -by.y).divideScalar(width / 2)
      // A jump like this is no hand's: the pointer was lost for a while.
      if (by.length() < 0.5) gesture.turn.add(by)
    }
    frame.run(update)
  }

  function release({ pointerId }: PointerEvent): void {
    if (pointers.delete(pointerId)) begin()
  }

  function wheel(event: WheelEvent): void {
    event.preventDefault()
    gesture.at = viewPoint(engine, event.clientX, event.clientY)
    gesture.zoom += event.deltaY * (WHEEL[event.deltaMode] ?? 0)
    frame.run(update)
  }

  // On the container, so that tools on the canvas come first.
  container.addEventListener('pointerdown', press, { signal })
  container.addEventListener('pointermove', move, { signal })
  container.addEventListener('pointerup', release, { signal })
  container.addEventListener('pointercancel', release, { signal })
  canvas.addEventListener('wheel', wheel, { signal, passive: false })
  canvas.addEventListener('contextmenu', event => event.preventDefault(), { signal })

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
