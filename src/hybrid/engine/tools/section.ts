import { Box3, type Vector2, Vector3 } from 'three'
import { extend } from '../commands'
import type { Engine } from '../engine'
import { viewPoint } from '../points'
import { shadeSection } from '../shaders'
import { type Cut, cutBox, planesOf } from './cut'
import { createSectionBox } from './section-box'

declare module '../commands' {
  interface Commands {
    /** Shows the section box, whose faces can then be dragged. */
    StartClip(): void
    /** Hides the box and takes the cut back. */
    StopClip(): void
    SetClipBoxVisible(visible: boolean): void
    /** Cuts one side of the scene ("x-min", "x-max" and so on) away, by a share of its extent. */
    PlateClip(type: string, share: number): void
    ResetClip(): void
    /** The mode of the next cut: 0 takes parts away, 1 greys them. */
    SetClipMode(mode: 0 | 1): void
    /** Moves one side of the cut from share to share, in some milliseconds. */
    ClipAnimation(type: string, start: number, end: number, time: number): void
  }
  /** How far each side is cut in. */
  interface State extends Record<(typeof shares)[keyof Cut], number> {
    /** Whether a cut is in force. */
    KV_bClip: boolean
    KV_ClipMode: 0 | 1
    /** The face of the section box that drags move, 1 to 6; 0 lets them turn the view. */
    KV_ClipBoxMode: number
  }
}

/** The values that hold the shares of a cut. */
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
/** Each side moves by itself. */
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

  /** The mouse grabs a face. A finger chooses one with a tap, so that it can turn the view as well. */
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

/** Drags move the face at a point of the view from now on. Beside the box there is none, and they turn the view. */
function chooseFace({ commands, state }: Engine, at: Vector2): void {
  state.KV_ClipBoxMode = commands.GetClipBoxIdByMouse(at)
  commands.ShowProcess()
}

/** A tap chooses a face, and a second one lets go of it: from close by there is no place beside the box. */
export function tapFace(engine: Engine, at: Vector2): void {
  const before = engine.state.KV_ClipBoxMode
  chooseFace(engine, at)
  if (engine.state.KV_ClipBoxMode === before) engine.state.KV_ClipBoxMode = 0
}
