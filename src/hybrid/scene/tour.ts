/** A way through the models, from view to view, and marks on them that remember one. */
import type { Object3D, Vector3 } from 'three'
import type { Engine } from '../engine/engine'
import { createLines, through } from '../engine/tools/lines'
import { disposeObject } from '../engine/viewer'
import type { Selection } from './selection'

/** The whole way, in milliseconds. */
const duration = 10_000
const arrow = '/Quenra/demo/img/down.png'

export function createTour(engine: Engine, selection: Selection, server: string) {
  const { commands, scene } = engine
  /** Views, and where the camera stood. */
  let stops: { view: string; at: Vector3 }[] = []
  let path: Object3D | undefined
  const marks: { name: string; view?: string }[] = []

  function clearPath(): void {
    disposeObject(path)
    path = undefined
    commands.ShowProcess()
  }

  /** Puts an arrow at the point that was tapped last. It moves with its element. */
  function mark(metres: number, view?: string): void {
    if (!selection.currentPos) return
    const name = `mark${marks.length}`
    commands.AddMarker(selection.currentPos, server + arrow, metres, metres, name, true)
    commands.MarkerLinkElement(name, selection.currentElement)
    marks.push({ name, view })
  }

  return {
    addStop: (): void => void stops.push({ view: commands.GetView(), at: engine.camera.position.clone() }),
    /** Goes through all stops; the way can be shown as a line. */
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
    /** Remembers the view with the mark. */
    addMarkedView: (): void => mark(10, commands.GetView()),
    showMarks(visible: boolean): void {
      for (const { name } of marks) commands.ShowMarker(name, visible)
    },
    /** Goes back to the view that was marked last. */
    showMarkedView(): void {
      const { view } = marks.findLast(one => one.view) ?? {}
      if (view) commands.SetView(view)
    },
    removeMarks(): void {
      for (const { name } of marks.splice(0)) commands.RemoveMarker(name)
    }
  }
}
