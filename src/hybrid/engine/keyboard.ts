import { Vector3 } from 'three'
import type { Engine } from './engine'
import { type Direction, STEP } from './gravity'
import { renderAfterMove } from './render'
import { placeCamera, type Rig } from './rig'
import { ahead, rightOf, turnHead } from './walking'

type Step = [right: number, ahead: number, up: number]

const steps: Record<string, { by: Step; direction?: Direction }> = {
  KeyA: { by: [-1, 0, 0], direction: 'Left' },
  KeyD: { by: [1, 0, 0], direction: 'Right' },
  KeyW: { by: [0, 1, 0], direction: 'Front' },
  KeyS: { by: [0, -1, 0], direction: 'Back' },
  KeyQ: { by: [0, 0, 1] },
  KeyE: { by: [0, 0, -1] }
}

/** Change of yaw and pitch for each key. */
const turns: Record<string, [number, number]> = {
  ArrowUp: [0, 0.03],
  ArrowDown: [0, -0.03],
  ArrowLeft: [0.03, 0],
  ArrowRight: [-0.03, 0]
}

/** Letter keys move the camera or the walker; arrow keys turn the walker's head. */
export function installKeyboard(engine: Engine): void {
  const { rig, commands, state, walker, signal } = engine

  function press(event: KeyboardEvent): void {
    if (isTyping(event)) return
    const walking = rig.mode !== 0
    const falling = walking && state.KV_bGravity
    const step = steps[event.code]
    // With gravity, keys don't turn the head.
    const turn = walking && !falling ? turns[event.code] : undefined

    if (step) go(rig, step.by)
    if (turn) turnHead(rig, ...turn)
    if (step || turn) {
      placeCamera(rig)
      renderAfterMove(engine)
      if (rig.mode === 2) walker.walk(event.code === 'KeyS')
    }
    if (walking && step?.direction && state.KV_bCollision) commands.CalcCollision(step.direction)
    if (falling) commands.CalcGravity()
  }

  function release(event: KeyboardEvent): void {
    walker.rest()
    if (!isTyping(event)) commands.ShowProcess()
  }

  window.addEventListener('keydown', press, { signal })
  window.addEventListener('keyup', release, { signal })
  // If the user changes to another window, only that one gets the release of a pressed key.
  window.addEventListener('blur', walker.rest, { signal })
}

function go({ mode, size, arm, first, look, walk }: Rig, [right, forward, up]: Step): void {
  if (mode === 0) {
    arm.position.add(new Vector3(right, forward, up).multiplyScalar(0.003 * size))
    // A step forward bounces back at the pivot instead of passing it.
    if (forward) arm.position.y = -Math.abs(arm.position.y)
    return
  }
  const [position, yaw, climb] = mode === 1 ? [first.position, look.yaw, STEP] : [walk.feet, walk.yaw, 0.002 * size]
  position.addScaledVector(rightOf(yaw), right * STEP).addScaledVector(ahead(yaw), forward * STEP)
  position.z += up * climb
}

/** Whether the user is typing into a text field of the page. */
const isTyping = ({ target }: Event): boolean =>
  target instanceof HTMLElement && (target.isContentEditable || /^(INPUT|TEXTAREA|SELECT)$/.test(target.tagName))
