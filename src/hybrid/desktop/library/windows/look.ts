/** How a window looks; lengths are those of styles. */
export interface WindowLook {
  title?: string
  width?: string
  height?: string
  /** Its distance from the top, where it doesn't stand in the middle. */
  top?: string
  /** Keeps the user from the page behind it. */
  modal?: boolean
  /** How dark that page becomes, from 0 to 1. */
  deep?: number
  background?: string
}
