import { MathUtils, type Vector2 } from 'three'
import type { Engine } from './engine'

type Fraction = 'KV_xPercent' | 'KV_yPercent' | 'KV_zPercent' | 'KV_xPercent1' | 'KV_yPercent1' | 'KV_zPercent1'

declare module './commands' {
  interface Commands {
    /** Cuts one side of the scene ("x-min", "x-max" and so on) away, by a share of its extent. */
    PlateClip(type: string, share: number): void
  }
  interface State extends Record<Fraction, number> {
    /** The face of the section box that drags move, 1 to 6; 0 lets them turn the view. */
    KV_ClipBoxMode: number
  }
}

interface Face {
  type: string
  own: Fraction
  opposite: Fraction
  /** How the share grows with a drag, given the camera's yaw and pitch. */
  step(drag: Vector2, yaw: number, pitch: number): number
}

const sign = (positive: boolean): number => (positive ? 1 : -1)

const faces: Record<number, Face> = {
  1: { type: 'x-min', own: 'KV_xPercent', opposite: 'KV_xPercent1', step: ({ x }, yaw) => x * sign(Math.cos(yaw) >= 0) },
  2: { type: 'x-max', own: 'KV_xPercent1', opposite: 'KV_xPercent', step: ({ x }, yaw) => x * sign(Math.cos(yaw) <= 0) },
  3: { type: 'y-min', own: 'KV_yPercent', opposite: 'KV_yPercent1', step: ({ x }, yaw) => x * sign(Math.sin(yaw) >= 0) },
  4: { type: 'y-max', own: 'KV_yPercent1', opposite: 'KV_yPercent', step: ({ x }, yaw) => x * sign(Math.sin(yaw) <= 0) },
  5: { type: 'z-max', own: 'KV_zPercent1', opposite: 'KV_zPercent', step: ({ y }, _, pitch) => -3 * y * sign(Math.cos(pitch) >= 0) },
  6: { type: 'z-min', own: 'KV_zPercent', opposite: 'KV_zPercent1', step: ({ y }, _, pitch) => -3 * y * sign(Math.cos(pitch) <= 0) }
}

/** Moves the chosen face of the section box with the pointer; it stops before the opposite one. */
export function dragFace({ commands, state, rig }: Engine, drag: Vector2): void {
  const face = faces[state.KV_ClipBoxMode]
  if (!face) return
  const share = MathUtils.clamp(state[face.own] + face.step(drag, rig.pivot.rotation.z, rig.tilt.rotation.x), 0, 1)
  const limit = state[face.opposite]
  commands.PlateClip(face.type, share + limit > 1 ? 0.999 - limit : share)
}
