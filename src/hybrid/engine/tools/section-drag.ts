import { MathUtils, type Vector2 } from 'three'
import type { Engine } from '../engine'
import type { Cut } from './cut'
import { shares } from './section'

interface Face {
  side: keyof Cut
  opposite: keyof Cut
  /** Returns the change of the share for a drag, depending on the camera's yaw and pitch. */
  step(drag: Vector2, yaw: number, pitch: number): number
}

const sign = (positive: boolean): number => (positive ? 1 : -1)

const faces: Record<number, Face> = {
  1: { side: 'x-min', opposite: 'x-max', step: ({ x }, yaw) => x * sign(Math.cos(yaw) >= 0) },
  2: { side: 'x-max', opposite: 'x-min', step: ({ x }, yaw) => x * sign(Math.cos(yaw) <= 0) },
  3: { side: 'y-min', opposite: 'y-max', step: ({ x }, yaw) => x * sign(Math.sin(yaw) >= 0) },
  4: { side: 'y-max', opposite: 'y-min', step: ({ x }, yaw) => x * sign(Math.sin(yaw) <= 0) },
  5: { side: 'z-max', opposite: 'z-min', step: ({ y }, _, pitch) => -3 * y * sign(Math.cos(pitch) >= 0) },
  6: { side: 'z-min', opposite: 'z-max', step: ({ y }, _, pitch) => -3 * y * sign(Math.cos(pitch) <= 0) }
}

/** Moves the selected face of the section box with the pointer, up to the opposite face. */
export function dragFace({ commands, state, rig }: Engine, drag: Vector2): void {
  const face = faces[state.KV_ClipBoxMode]
  if (!face) return
  const step = face.step(drag, rig.pivot.rotation.z, rig.tilt.rotation.x)
  const share = MathUtils.clamp(state[shares[face.side]] + step, 0, 1)
  const limit = state[shares[face.opposite]]
  commands.PlateClip(face.side, share + limit > 1 ? 0.999 - limit : share)
}
