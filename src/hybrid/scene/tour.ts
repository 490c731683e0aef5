/** An animated tour through the models from view to view, and markers that can store a view. */
import type { Object3D, Vector3 } from 'three'
import type { Engine } from '../engine/engine'
import { createLines, through } from '../engine/tools/lines'
import { disposeObject } from '../engine/viewer'
import type { Selection } from './selection'

/** Duration of the whole tour in milliseconds */
const duration = 10_000
const arrow = '/Quenra/demo/img/down.png'

export function createTour(engine: Engine, selection: Selection, server: string) {
  const { commands, scene } = engine
  /** The views, and the camera's position in each. */
  let stops: { view: string; at: Vector3 }[] = []
  let path: Object3D | undefined
  const marks: { name: string; view?: string }[] = []

  function clearPath(): void {
    disposeObject(path)
    path = undefined
    commands.ShowProcess()
  }

  /** Adds an arrow at the point that was tapped last. It is linked to the tapped element. */
  function mark(metres: number, view?: string): void {
    if (!selection.currentPos) return
    const name = `mark${marks.length}`
    commands.AddMarker(selection.currentPos, server + arrow, metres, metres, name, true)
    commands.MarkerLinkElement(name, selection.currentElement)
    marks.push({ name, view })
  }

  return {
    addStop: (): void => void stops.push({ view: commands.GetView(), at: engine.camera.position.clone() }),
    /** Plays the tour, and can show its path as a line. */
    start(isShown = false): void {
      clearPath()
      if (isShown && stops.length > 1) {
        path = createLines(through(stops.map(({ at }) => at)), 0x0000ff)
        scene.add(path)
      }
      commands.StartViewAnimation(
        stops.map(({ view }) => view),
        duration
      )
    },
    pause: (): void => commands.PauseViewAnimation(),
    resume: (): void => commands.ResumeViewAnimation(),
    clear(): void {
      commands.StopViewAnimation()
      stops = []
      clearPath()
    },

    addMark: (): void => mark(3),
    /** Adds an arrow that stores the current view. */
    addMarkedView: (): void => mark(10, commands.GetView()),
    showMarks(visible: boolean): void {
      for (const { name } of marks) commands.ShowMarker(name, visible)
    },
    /** Restores the view of the last arrow that has one. */
    showMarkedView(): void {
      const { view } = marks.findLast(one => one.view) ?? {}
      if (view) commands.SetView(view)
    },
    removeMarks(): void {
      for (const { name } of marks.splice(0)) commands.RemoveMarker(name)
    }
  }
}
