/** Where the camera stands: home, at elements, at points that records keep, and the views that people save. */
import { type Box3, Vector3 } from 'three'
import { ref } from 'vue'
import type { Engine } from '../engine/engine'
import type { CameraMode } from '../engine/rig'
import { type Given, listOf, type SelectedElement } from './elements'

/** A view that brings the same picture back, wherever the camera then is. */
export interface SavedView {
  View: string
  Pivot: string
}
/** How near the camera goes to an element, in millimetres. */
const near = 3000
/** Views of records that have none say so in this word. */
const none = 'undefined'

export type Camera = ReturnType<typeof createCamera>

export function createCamera({ commands, models, rig, container }: Engine) {
  const mode = ref<CameraMode>(0)
  function setMode(next: CameraMode): void {
    mode.value = next
    commands.SetCameraMode(next)
    // Only the figure stands on the ground.
    commands.ApplyGravity(next === 2)
  }

  /** From how many times its size something is seen whole: an upright phone is narrow. */
  const upright = (): number => Math.max(1.3, (1.1 * container.clientHeight) / container.clientWidth)

  /** The box of the largest mesh: a stray element far away would make the building small. Copies may stand anywhere. */
  function largest(): Box3 | undefined {
    const boxes = models.meshes().flatMap(({ source, node }) => {
      const { boundingBox } = node.geometry
      return source.copies || !boundingBox ? [] : [boundingBox.clone().applyMatrix4(node.matrixWorld)]
    })
    const size = (box: Box3): number => box.getSize(new Vector3()).length()
    return boxes.reduce<Box3 | undefined>((found, box) => (found && size(found) >= size(box) ? found : box), undefined)
  }

  /** Brings back a view; one that was saved walks nowhere. */
  function show({ View, Pivot }: SavedView): void {
    if (mode.value === 2) setMode(0)
    commands.SetPivot(Pivot)
    commands.SetView(View)
  }

  return {
    mode,
    setMode,
    show,

    /** The home view. */
    initCameraData(): void {
      const box = largest()
      if (box) rig.box = box
      commands.SetPrimitiveView(0, upright())
      commands.ResetViewPort()
    },

    /** Looks at the last of some elements as the record shows it; without view and point nothing moves. */
    LookTo(given: Given<Pick<SelectedElement, 'ViewPos' | 'currentPos'>>): void {
      const { ViewPos, currentPos } = listOf(given).at(-1) ?? {}
      if (ViewPos && ViewPos !== none && currentPos) show({ View: ViewPos, Pivot: currentPos })
    },

    /** Goes to elements, and stops 3 m from their middle, or so many times as far; by default large ones are seen whole. */
    FlyTo(keys: string, animate = false, times?: number): void {
      const size = commands.GetBoxById(keys).getSize(new Vector3()).length()
      commands.FlyTo(keys, times ?? Math.max(1, (size * upright()) / near), animate)
    },

    /** The picture on the screen, with a view that brings it back also when somebody is walking now. */
    async takePicture(): Promise<SavedView & { image: Blob }> {
      const { image, view, pivot, mode: taken } = await commands.TakePicture()
      return { image, ...(taken === 0 ? { View: view, Pivot: pivot } : orbit(view, taken)) }
    }
  }

  /** A walker's view as one that turns around the point a few steps ahead. */
  function orbit(view: string, taken: CameraMode): SavedView {
    const [x = 0, y = 0, z = 0, yaw = 0, pitch = 0] = view.split(',').map(Number)
    // The camera behind the figure stands elsewhere than its feet.
    const eye = taken === 2 ? rig.third.position : new Vector3(x, y, z)
    const distance = 4000
    const ahead = new Vector3(-Math.sin(yaw) * Math.cos(pitch), Math.cos(yaw) * Math.cos(pitch), Math.sin(pitch))
    const pivot = eye.clone().addScaledVector(ahead, distance)
    return { View: [0, -distance, 0, pitch, yaw].join(), Pivot: pivot.toArray().join() }
  }
}
