import { Vector2, type Vector3 } from 'three'

/** The movement that the pointers have asked for and the camera has not done yet. */
export interface Gesture {
  /** Where in the view the last press or turn of the wheel was. */
  at: Vector2
  /** The point of the model that a mouse drag holds on to. */
  grabbed: Vector3 | undefined
  /** Fingers turn the view faster than the mouse. */
  touch: boolean
  /** In half widths of the view, upwards positive. */
  turn: Vector2
  /** Pixels of the window. */
  pan: { from: Vector2; to: Vector2 }
  /** Distances between two fingers. */
  pinch: { from: number; to: number }
  /** Wheel and zoom drag, as a share of the view's height; positive moves away. */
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

/** Factor of a distance, once it is worth a move; until then small steps add up. */
export const worthwhile = (factor: number): boolean => Math.abs(factor - 1) > 0.001
