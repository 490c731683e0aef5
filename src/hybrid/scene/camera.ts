/** Camera positions: the home view, elements, the views of records, and the views that users save. */
import { type Box3, Euler, Quaternion, Vector3 } from 'three'
import { ref } from 'vue'
import { showError } from '@/runtime/dialogs'
import type { Engine } from '../engine/engine'
import { numbersText } from '../engine/points'
import { type CameraMode, diagonal } from '../engine/rig'
import { type Given, listOf, type SelectedElement } from './elements'

/** A view that can be restored from any camera position. */
export interface SavedView {
  View: string
  Pivot: string
}
/** Distance between the camera and an element, in millimetres */
const near = 3000
/** Distance of a model from the edges of the home view, as a factor of its size */
const margin = 1.05
/** Rotates the world into the direction of the home view. */
const intoHomeView = new Quaternion().setFromEuler(new Euler(Math.PI / 4, 0, -Math.PI / 4, 'ZXY')).invert()
type Stored = Partial<Pick<SelectedElement, 'ViewPos' | 'currentPos'>>
/** Returns whether an element was stored with a view and a point. Some records have the text "undefined" instead of a view. */
export const hasView = ({ ViewPos, currentPos }: Stored): boolean => !!ViewPos && ViewPos !== 'undefined' && !!currentPos

export type Camera = ReturnType<typeof createCamera>

export function createCamera({ commands, models, rig, container, onDispose }: Engine) {
  const mode = ref<CameraMode>(0)
  function setMode(next: CameraMode): void {
    mode.value = next
    commands.SetCameraMode(next)
    // Gravity is only for the walking figure.
    commands.ApplyGravity(next === 2)
  }

  /**
   * Returns the distance from which something is visible as a whole, as a multiple of its size. It depends on the aspect ratio of the
   * screen.
   */
  const upright = (): number => Math.max(1.3, 1.1 / rig.orbit.aspect)

  /**
   * Returns the bounding box of the largest mesh, because one stray element far away would make the building appear small. Instances may be
   * anywhere and are ignored.
   */
  function largest(): Box3 | undefined {
    const boxes = models.meshes().flatMap(({ source, node }) => {
      const { boundingBox } = node.geometry
      return source.copies || !boundingBox ? [] : [boundingBox.clone().applyMatrix4(node.matrixWorld)]
    })
    return boxes.reduce<Box3 | undefined>((found, box) => (found && diagonal(found) >= diagonal(box) ? found : box), undefined)
  }

  /** Adapts the home view to the positions of the models. */
  function adaptHomeView(): void {
    const box = largest()
    if (box) rig.box = box
  }

  /** Sets the distance of the home view, from which all corners of the box are visible. In a flat model, they are far apart. */
  function adaptHomeDistance(): void {
    const { box, orbit } = rig
    const { min, max } = box
    const centre = box.getCenter(new Vector3())
    const corners = [min.x, max.x].flatMap(x => [min.y, max.y].flatMap(y => [min.z, max.z].map(z => new Vector3(x, y, z))))
    const [across = 0, , , , , upwards = 0] = orbit.projectionMatrix.elements
    const distances = corners.map(corner => {
      const { x, y, z } = corner.sub(centre).applyQuaternion(intoHomeView)
      return margin * Math.max(Math.abs(x) * across, Math.abs(y) * upwards) + z
    })
    commands.SetPrimitiveView(0, Math.max(upright(), Math.max(...distances) / (diagonal(box) || 1)))
  }
  // The phone was turned, or a panel covers a part of the screen. The home view stays one, other views don't change.
  const observer = new ResizeObserver(() => {
    const isHome = commands.GetView() === numbersText([0, -rig.size * rig.homeDistance, 0, -Math.PI / 4, -Math.PI / 4])
    adaptHomeDistance()
    if (isHome) commands.ResetViewPort()
  })
  observer.observe(container)
  onDispose(() => observer.disconnect())

  /** Ends the third-person mode, in which the camera can't leave the walking figure. */
  function leaveFigure(): void {
    if (mode.value === 2) setMode(0)
  }

  /** Resets the camera to the home view. */
  function initCameraData(): void {
    adaptHomeView()
    adaptHomeDistance()
    commands.ResetViewPort()
  }

  /** Restores a view. Without a pivot, it shows the whole scene from the same direction. */
  function show({ View, Pivot }: Partial<SavedView>): void {
    leaveFigure()
    if (Pivot) commands.SetPivot(Pivot)
    else initCameraData()
    if (View) commands.SetView(View)
  }

  return {
    mode,
    setMode,
    show,

    adaptHomeView,
    initCameraData,

    /** Returns the current view in the format of `ViewPos`: for the orbit camera, whose pivot will be the tapped point. */
    getViewPos: (): string => forOrbit(commands.GetView(), '', rig.mode).View,

    /** Restores the view that the last of the elements was stored with. Does nothing without a view and a point. */
    LookTo(given: Given<Stored>): void {
      const last = listOf(given).at(-1)
      if (last && hasView(last)) show({ View: last.ViewPos, Pivot: last.currentPos })
    },

    /**
     * Moves the camera to elements, to a distance of 3 m from their centre times `times`. By default, large elements are visible as a
     * whole.
     */
    FlyTo(keys: string, animate = false, times?: number): void {
      leaveFigure()
      commands.FlyTo(keys, times ?? Math.max(1, (diagonal(commands.GetBoxById(keys)) * upright()) / near), animate)
    },

    /** Takes an image of the current view, and returns it with the view for the orbit camera. Reports a failure, and rejects. */
    async takePicture(): Promise<SavedView & { image: Blob }> {
      const taken = await commands.TakePicture().catch(error => {
        showError('截图失败，请稍后重试')
        throw error
      })
      return { image: taken.image, ...forOrbit(taken.view, taken.pivot, taken.mode) }
    }
  }

  /** Converts a walker's view into one of the orbit camera, whose pivot is a few steps ahead. Returns other views unchanged. */
  function forOrbit(view: string, pivot: string, taken: CameraMode): SavedView {
    if (taken === 0) return { View: view, Pivot: pivot }
    const [x = 0, y = 0, z = 0, yaw = 0, pitch = 0] = view.split(',').map(Number)
    // The third-person camera is behind the figure, not at its feet.
    const eye = taken === 2 ? rig.third.position : new Vector3(x, y, z)
    const distance = 4000
    const ahead = new Vector3(-Math.sin(yaw) * Math.cos(pitch), Math.cos(yaw) * Math.cos(pitch), Math.sin(pitch))
    return { View: [0, -distance, 0, pitch, yaw].join(), Pivot: eye.clone().addScaledVector(ahead, distance).toArray().join() }
  }
}
