import { type Box3, MathUtils, type Object3D, type PerspectiveCamera, type Vector3 } from 'three'
import { extend, link } from './commands'
import type { Engine } from './engine'
import { readPoint, viewPoint } from './points'
import { type CameraMode, follow, lookFrom, meetFloor, movePivot, resetCameras } from './rig'

declare module './commands' {
  interface Commands {
    /** Resets all three cameras to the home view of everything that is loaded. */
    ResetViewPort(): void
    /** "top", "bottom", "front", "back", "left" or "right". */
    SetViewPort(side: string): void
    SetPivot(point: string): void
    SetCameraMode(mode: CameraMode): void
    SetTpsDistance(distance: number): void
    SetPrimitiveView(angle: number, distance: number): void
    GetDistanceFromCamera(point: string): number | undefined
    /** Projects a world point to pixels from the container's top left corner. Returns [-1000, 0] for a point behind the camera. */
    Get2dPosBy3dPos(point: string): [number, number]
    /** Returns the point [x, y, z] under a position of the page, on the scene's floor raised by `height`. */
    GetWorldPosByMousePos(place: [x: number, y: number, height: number]): [number, number, number] | undefined
  }
  interface State {
    KV_CameraMode: CameraMode
    KV_activeCamera: PerspectiveCamera
    readonly KV_normalCamera: PerspectiveCamera
    readonly KV_FpsCamera: PerspectiveCamera
    readonly KV_TpsCamera: PerspectiveCamera
    readonly KV_CenterNode0: Object3D
    readonly KV_CenterNode: Object3D
    readonly KV_CameraNode: Object3D
    KV_FpsRotH: number
    KV_FpsRotV: number
    KV_TpsRotH: number
    KV_TpsRotV: number
    KV_Tps_Distance: number
    KV_PrimitiveViewDistance: number
    KV_FinishSceneBox: Box3
    KV_SceneSize: number
  }
}

export function installCameras(engine: Engine): void {
  const { commands, state, rig, axes, frame, timeline, container } = engine
  const { look, walk } = rig

  link(state, {
    KV_CameraMode: [rig, 'mode'],
    KV_activeCamera: [engine, 'camera'],
    KV_normalCamera: [rig, 'orbit'],
    KV_FpsCamera: [rig, 'first'],
    KV_TpsCamera: [rig, 'third'],
    KV_CenterNode0: [rig, 'pivot'],
    KV_CenterNode: [rig, 'tilt'],
    KV_CameraNode: [rig, 'arm'],
    KV_FpsRotH: [look, 'yaw'],
    KV_FpsRotV: [look, 'pitch'],
    KV_TpsRotH: [walk, 'yaw'],
    KV_TpsRotV: [walk, 'pitch'],
    KV_Tps_Distance: [walk, 'distance'],
    KV_PrimitiveViewDistance: [rig, 'homeDistance'],
    KV_FinishSceneBox: [rig, 'box'],
    KV_SceneSize: [rig, 'size']
  })

  extend(commands, {
    ResetViewPort() {
      timeline.clear('fit')
      resetCameras(rig)
      // Dragging also works for models that the home view doesn't include.
      rig.floor?.union(commands.GetExtent())
      axes.position.copy(rig.pivot.position)
      commands.ShowProcess()
    },
    SetViewPort(side) {
      if (rig.mode === 2) return
      timeline.clear('fit')
      lookFrom(rig, side)
      commands.ShowProcess()
    },
    SetPivot(text) {
      const point = readPoint(text)
      if (!point) return
      movePivot(rig, point)
      axes.position.copy(point)
      frame.request()
    },
    SetCameraMode(mode) {
      const camera = [rig.orbit, rig.first, rig.third][mode]
      if (!camera) return
      // The views of a flight or a tour belong to the previous mode.
      timeline.clear('fit')
      timeline.clear('tour')
      rig.mode = mode
      engine.camera = camera
      axes.visible = mode === 0
      if (rig.figure) rig.figure.visible = mode === 2
      commands.ShowProcess()
    },
    SetTpsDistance(distance) {
      walk.distance = MathUtils.clamp(distance, 500, 5000)
      if (!rig.figure) return
      follow(rig)
      commands.ShowProcess()
    },
    SetPrimitiveView(_angle, distance) {
      rig.homeDistance = distance
    },
    GetDistanceFromCamera(text) {
      const from = rig.mode === 2 ? walk.feet : engine.camera.position
      return readPoint(text)?.distanceTo(from)
    },
    Get2dPosBy3dPos(text) {
      const point = readPoint(text)?.project(engine.camera)
      if (!point || point.z > 1) return [-1000, 0]
      return [((point.x + 1) / 2) * container.clientWidth, ((1 - point.y) / 2) * container.clientHeight]
    },
    GetWorldPosByMousePos([x, y, height]) {
      return floorAt(engine, x - scrollX, y - scrollY, height)?.toArray()
    }
  })
}

/** Returns the point under a position of the window, on the scene's floor raised by `height`. */
export function floorAt(engine: Engine, x: number, y: number, height: number): Vector3 | undefined {
  const { raycaster, rig, camera } = engine
  raycaster.setFromCamera(viewPoint(engine, x, y), camera)
  return meetFloor(rig, raycaster.ray, height)
}
