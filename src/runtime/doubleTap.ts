/** How far apart the two taps of a double tap lie at most. */
const limits = { milliseconds: 400, pixels: 10 }
/** Browsers send a second click at once where a label is tapped: to its field. */
const labelDelay = 20

const controlOf = (target: EventTarget | null) =>
  target instanceof Element ? (target.closest('button, a, [role], .van-cell') ?? target) : undefined
const isBack = (control?: Element) => control?.getAttribute('aria-label') === '返回'

/**
 * Ignores the second tap of a double tap where the first one has put something else under the finger, such as a sheet, a dialog or
 * another page. Wet fingers and gloves often tap twice.
 */
export function ignoreDoubleTaps(): void {
  let last: { control?: Element; time: number; x: number; y: number } | undefined
  addEventListener(
    'click',
    event => {
      // Clicks by scripts and keyboards have no place, and no count.
      if (!event.detail) return
      const control = controlOf(event.target)
      const { timeStamp: time, clientX: x, clientY: y } = event
      const passed = last ? time - last.time : Number.POSITIVE_INFINITY
      const isNear = last && Math.hypot(x - last.x, y - last.y) < limits.pixels
      const isSecond = isNear && control !== last?.control && passed > labelDelay && passed < limits.milliseconds
      // Several pages are left by several taps on their arrows.
      if (isSecond && !(isBack(control) && isBack(last?.control))) {
        event.stopPropagation()
        event.preventDefault()
      } else last = { control, time, x, y }
    },
    { capture: true }
  )
}
