import { Box3, type Vector2, Vector3 } from 'three'
import { extend } from '../commands'
import type { Engine } from '../engine'
import { viewPoint } from '../points'
import { shadeSection } from '../shaders'
import { type Cut, cutBox, planesOf } from './cut'
import { createSectionBox } from './section-box'

declare module '../commands' {
  interface Commands {
    /** Shows the section box, whose faces can be dragged. */
    StartClip(): void
    /** Hides the section box and resets the section. */
    StopClip(): void
    SetClipBoxVisible(visible: boolean): void
    /** Moves one side of the section ("x-min", "x-max" and so on) inwards, by a share of the scene's size. */
    PlateClip(type: string, share: number): void
    ResetClip(): void
    /** Sets the mode of the next section: 0 hides what is outside, 1 renders it grey. */
    SetClipMode(mode: 0 | 1): void
    /** Animates one side of the section between two shares, in `time` milliseconds. */
    ClipAnimation(type: string, start: number, end: number, time: number): void
  }
  /** The share that is cut off at each side. */
  interface State extends Record<(typeof shares)[keyof Cut], number> {
    /** Whether there is a section. */
    KV_bClip: boolean
    KV_ClipMode: 0 | 1
    /** The face of the section box that is dragged, 1 to 6, or 0 if drags rotate the view. */
    KV_ClipBoxMode: number
  }
}

/** The values with the share of each side. */
export const shares = {
  'x-min': 'KV_xPercent',
  'x-max': 'KV_xPercent1',
  'y-min': 'KV_yPercent',
  'y-max': 'KV_yPercent1',
  'z-min': 'KV_zPercent',
  'z-max': 'KV_zPercent1'
} as const
const sides = Object.keys(shares) as (keyof Cut)[]
const nothing = new Box3(new Vector3(), new Vector3())
const isSide = (type: string): type is keyof Cut => type in shares
/** The timeline's owner for each side, so that they are animated independently. */
const mover = (type: string): string => `clip ${type}`

export function installSection(engine: Engine): void {
  const { commands, state, root, models, renderer, timeline, signal } = engine
  const canvas = renderer.domElement
  const box = createSectionBox(() => state.KV_ClipBoxMode)
  root.add(box.node)

  const sectionBox = () => {
    const extent = commands.GetExtent()
    return cutBox(extent.isEmpty() ? nothing : extent, Object.fromEntries(sides.map(side => [side, state[shares[side]]])))
  }

  function apply(): void {
    const inside = sectionBox()
    box.fit(inside)
    renderer.clippingPlanes = state.KV_bClip ? planesOf(inside) : []
    for (const { shading } of models.meshes()) shadeSection(shading, state.KV_bClip ? inside : undefined, state.KV_ClipMode === 1)
    commands.ShowProcess()
  }

  // Otherwise, sides that the user hasn't moved would cut off what is outside the former extent.
  models.addEventListener('moved', apply)

  extend(state, {
    KV_bClip: false,
    KV_ClipMode: 0,
    KV_ClipBoxMode: 0,
    KV_xPercent: 0,
    KV_yPercent: 0,
    KV_zPercent: 0,
    KV_xPercent1: 0,
    KV_yPercent1: 0,
    KV_zPercent1: 0
  })
  extend(commands, {
    StartClip: () => commands.SetClipBoxVisible(true),
    StopClip() {
      commands.SetClipBoxVisible(false)
      commands.ResetClip()
    },
    SetClipMode(mode) {
      state.KV_ClipMode = mode
    },
    PlateClip(type, share) {
      if (isSide(type)) state[shares[type]] = share
      state.KV_bClip = true
      apply()
    },
    ResetClip() {
      for (const side of sides) {
        timeline.clear(mover(side))
        state[shares[side]] = 0
      }
      state.KV_bClip = false
      apply()
    },
    ClipAnimation(type, start, end, time) {
      timeline.play(mover(type), [{ duration: time, update: share => commands.PlateClip(type, start + (end - start) * share) }])
    },
    SetClipBoxVisible(visible) {
      box.fit(sectionBox())
      box.node.visible = visible
      if (!visible) state.KV_ClipBoxMode = 0
      commands.SetClickMode(visible ? 8 : 3)
    }
  })

  /** The mouse drags a face directly. With a finger, the user selects a face by a tap first, since drags also rotate the view. */
  function press({ isPrimary, pointerType, clientX, clientY }: PointerEvent): void {
    if (!isPrimary || !state.KV_needUpdate) return
    if (state.KV_ClickMode !== 8) state.KV_ClipBoxMode = 0
    else if (pointerType === 'mouse') chooseFace(engine, viewPoint(engine, clientX, clientY))
  }
  function release({ pointerType }: PointerEvent): void {
    if (pointerType !== 'mouse' || !state.KV_ClipBoxMode) return
    state.KV_ClipBoxMode = 0
    commands.ShowProcess()
  }

  canvas.addEventListener('pointerdown', press, { signal })
  canvas.addEventListener('pointerup', release, { signal })
  canvas.addEventListener('pointercancel', release, { signal })
}

/** Selects the face at a point of the view for dragging. Elsewhere, drags rotate the view. */
function chooseFace({ commands, state }: Engine, at: Vector2): void {
  state.KV_ClipBoxMode = commands.GetClipBoxIdByMouse(at)
  commands.ShowProcess()
}

/** Milliseconds within which a second tap belongs to a double tap. */
const DOUBLE_TAP = 500
let lastTap = Number.NEGATIVE_INFINITY

/**
 * Selects a face, or deselects it with a later tap: from close by, there may be no free space beside the box. A double tap only selects,
 * because users are told to start with one.
 */
export function tapFace(engine: Engine, at: Vector2): void {
  // The mouse selects a face only while its button is pressed.
  if (engine.state.KV_cPoint?.pointerType === 'mouse') return
  const before = engine.state.KV_ClipBoxMode
  const isDouble = performance.now() - lastTap < DOUBLE_TAP
  lastTap = performance.now()
  chooseFace(engine, at)
  if (engine.state.KV_ClipBoxMode === before && !isDouble) engine.state.KV_ClipBoxMode = 0
}
