/** Finds places for the pins on the model, so that all can be read and tapped. */

/** Height of a pin and its margin, in pixels */
const row = 36
/** What covers the edges of the view, in pixels: buttons at the top left, the view cube at the top right, and the card below. */
const buttons = { width: 176, height: 52 }
const cube = { width: 130, height: 96 }
const card = 20
/** Width of a pin that only shows its coloured dot, in pixels */
export const dot = 32
/** The widths to which all pins are cut until each has room. */
const widths = [Number.POSITIVE_INFINITY, 200, 160, 120, 80, dot]

interface View {
  width: number
  height: number
  isCubeShown: boolean
}
/** The point of a pin on the screen, in whole pixels, and the width of the pin with its caption. */
interface Foot {
  x: number
  y: number
  width: number
}
/** A pin is on one side of its point. */
interface Place {
  left: number
  right: number
  bottom: number
  /** Whether the pin covers others, because there is no room for it. */
  isCrowded: boolean
  cost: number
}

/**
 * Raises pins that would cover others. A pin that would then be under the buttons or the view cube hangs below its point, if there is room.
 * Pins whose points are outside the view stay there.
 */
function placePins(view: View, feet: readonly Foot[], widest: number): Place[] {
  const taken: Place[] = []
  const lowest = view.height - card
  /** Aligned pins leave no gaps between them, but most are farther from their points. */
  const align = (y: number) => (Number.isFinite(widest) ? lowest - Math.round((lowest - y) / row) * row : y)
  /** Returns the nearest free position between two edges. Its cost is the distance, and more for each pixel that is cut off. */
  const placeAt = (foot: number, width: number, left: number, right: number): Place => {
    const isUnderCube = view.isCubeShown && right > view.width - cube.width
    const highest = row + Math.max(left < buttons.width ? buttons.height : 0, isUnderCube ? cube.height : 0)
    const isSeen = foot > 0 && foot <= view.height
    const start = isSeen ? align(Math.max(highest, Math.min(foot, lowest))) : foot
    const beside = taken.filter(other => left < other.right && other.left < right)
    const find = (bottom: number, step: number): number => {
      const isFull = isSeen && (bottom < highest || bottom > lowest)
      const other = isFull ? undefined : beside.find(other => Math.abs(other.bottom - bottom) < row)
      return other ? find(other.bottom + step, step) : bottom
    }
    const above = find(start, -row)
    const below = isSeen && above < highest ? find(start, row) : above
    const isCrowded = isSeen && below > lowest
    // Between two rows, so that a part of each pin stays visible.
    const bottom = isCrowded ? Math.max(highest, start - row / 2) : below
    const cost = isCrowded ? Number.POSITIVE_INFINITY : Math.abs(bottom - foot) + 10 * (width - (right - left))
    return { left, right, bottom, isCrowded, cost }
  }
  for (const { x, y, width: whole } of feet) {
    const width = Math.min(whole, widest)
    const ahead = placeAt(y, width, x, Math.min(x + width, view.width))
    const back = placeAt(y, width, Math.max(x - width, 0), x)
    taken.push(back.cost < ahead.cost ? back : ahead)
  }
  return taken
}

/** Returns the place of each pin, of which the lowest must come first. If there is too little room, the captions are cut. */
export function arrangePins(view: View, feet: readonly Foot[], [widest = 0, ...narrower] = widths): Place[] {
  const places = placePins(view, feet, widest)
  return narrower.length && places.some(({ isCrowded }) => isCrowded) ? arrangePins(view, feet, narrower) : places
}
