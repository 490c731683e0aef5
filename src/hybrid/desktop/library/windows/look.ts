/** The appearance of a window. Lengths are CSS values. */
export interface WindowLook {
  title?: string
  width?: string
  height?: string
  /** Distance from the top. By default, the window is centred. */
  top?: string
  /** Whether the window blocks the page behind it. */
  modal?: boolean
  /** Opacity of the backdrop, from 0 to 1 */
  deep?: number
  background?: string
}
