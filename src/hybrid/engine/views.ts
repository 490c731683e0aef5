import { type Box3, MathUtils, Vector3 } from 'three'
import { extend } from './commands'
import type { Engine } from './engine'
import { numbersText, pointText, readNumbers } from './points'
import { renderAfterMove } from './render'
import { getView, placeOrbit, setView, type View } from './rig'
import type { Leg } from './timeline'

declare module './commands' {
  interface Commands {
    /** Returns the position and direction of the camera as a string, without the camera mode and the pivot. */
    GetView(): string
    SetView(view: string): void
    /** Shows a box from the front left, from a distance of 3 m times `value`, or in first person from 2 m in front of its centre. */
    ZoomFit(box: Box3, value: number, animate?: boolean): void
    /** Shows elements, whose keys are joined by "#", in the same way as `ZoomFit`. */
    FlyTo(keys: string, value?: number, animate?: boolean): void
    /** Moves the camera through all views in `time` milliseconds. */
    StartViewAnimation(views: string[], time: number): void
    PauseViewAnimation(): void
    ResumeViewAnimation(): void
    StopViewAnimation(): void
    /** Rotates the orbit camera around its pivot until it is switched off. */
    SetAutoRotate(on: boolean): void
  }
}

/** Duration of an animated `ZoomFit` in milliseconds */
const FIT = 1000
/** Rotation in each animation frame, in radians */
const TURN = 0.005

export function installViews(engine: Engine): void {
  const { commands, rig, frame, timeline } = engine

  /** Animates the camera from one view to the next. Each number is interpolated, so a rotation may take the longer way round. */
  const leg = (from: View, to: View, duration: number): Leg => ({
    duration,
    update(share) {
      setView(rig, from.map((start, n) => MathUtils.lerp(start, to[n] ?? start, share)) as View)
      if (rig.mode === 0) renderAfterMove(engine)
      else frame.request()
    }
  })

  const circle = (): boolean => {
    if (rig.mode !== 0) return false
    rig.pivot.rotation.z += TURN
    placeOrbit(rig)
    frame.request()
    return true
  }

  extend(commands, {
    GetView: () => numbersText(getView(rig)),
    SetView(text) {
      const view = readView(text)
      if (!view) return
      timeline.clear('fit')
      setView(rig, view)
      frame.request()
    },
    ZoomFit(box, value, animate) {
      if (rig.mode === 2 || box.isEmpty()) return
      const centre = box.getCenter(new Vector3())
      if (rig.mode === 0) commands.SetPivot(pointText(centre))
      const to: View = rig.mode === 0 ? [0, -3000 * value, 0, -Math.PI / 4, -Math.PI / 4] : [centre.x, centre.y - 2000, centre.z, 0, 0]
      timeline.clear('tour')
      if (animate) timeline.play('fit', [leg(getView(rig), to, FIT)])
      else commands.SetView(numbersText(to))
    },
    FlyTo(keys, value, animate) {
      commands.ZoomFit(commands.GetBoxById(keys), value || 1, animate)
    },
    StartViewAnimation(texts, time) {
      timeline.clear('fit')
      timeline.clear('tour')
      const views = texts.map(readView).filter(view => view !== undefined)
      const [first] = views
      if (!first || views.length < 2 || rig.mode === 2) return
      commands.SetView(numbersText(first))
      const legs = views.slice(1).map((view, n) => leg(views[n] ?? first, view, time / (views.length - 1)))
      timeline.play('tour', legs)
    },
    PauseViewAnimation: () => timeline.pause('tour'),
    ResumeViewAnimation: () => timeline.resume('tour'),
    StopViewAnimation: () => timeline.clear('tour'),
    SetAutoRotate: on => (on ? frame.run(circle) : frame.stop(circle))
  })
}

const readView = (text: string): View | undefined => readNumbers(text, 5) as View | undefined
