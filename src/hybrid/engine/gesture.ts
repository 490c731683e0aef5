import { Vector2, type Vector3 } from 'three'

/** Pointer input that the camera hasn't applied yet. */
export interface Gesture {
  /** Position of the last press or wheel event in the view. */
  at: Vector2
  /** The point of the model that a mouse drag has grabbed. */
  grabbed: Vector3 | undefined
  /** Touch rotates the view faster than the mouse. */
  touch: boolean
  /** Rotation, in halves of the view's width; positive is up. */
  turn: Vector2
  /** Start and end of a pan, in pixels of the window. */
  pan: { from: Vector2; to: Vector2 }
  /** Start and end distance between two fingers. */
  pinch: { from: number; to: number }
  /** Zoom by wheel or drag, as a share of the view's height; positive zooms out. */
  zoom: number
  zoomSpeed: number
  rotateSpeed: number
}

export const createGesture = (): Gesture => ({
  at: new Vector2(),
  grabbed: undefined,
  touch: false,
  turn: new Vector2(),
  pan: { from: new Vector2(), to: new Vector2() },
  pinch: { from: 0, to: 0 },
  zoom: 0,
  zoomSpeed: 1,
  rotateSpeed: 1
})

/** Whether a zoom factor is large enough to apply. Smaller steps add up first. */
export const worthwhile = (factor: number): boolean => Math.abs(factor - 1) > 0.001
