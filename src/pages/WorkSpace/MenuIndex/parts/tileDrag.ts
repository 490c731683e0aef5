import { onBeforeUnmount, type Ref, ref } from 'vue'

/** A finger that rests on a tile for this time lifts it, in milliseconds. */
const holdTime = 200

/** Lets the user drag tiles to another place. A vertical swipe over the tiles still scrolls the page. */
export function useTileDrag<T extends { Name: string }>(tiles: Ref<T[]>) {
  /** The lifted tile, with the position of the pointer. */
  const dragged = ref<T & { x: number; y: number }>()
  /** The tile under a finger that has neither rested nor moved sideways yet. */
  let touched: { x: number; y: number; lift(): void } | undefined
  let timer: ReturnType<typeof setTimeout>

  function press(tile: T, { currentTarget, pointerId, pointerType, clientX: x, clientY: y }: PointerEvent) {
    const grid = (currentTarget as Element).parentElement
    const lift = () => {
      drop()
      // The pointer may end anywhere on the screen, and a tile loses it when it changes its place.
      grid?.setPointerCapture(pointerId)
      dragged.value = { ...tile, x, y }
    }
    if (pointerType === 'mouse') return lift()
    touched = { x, y, lift }
    timer = setTimeout(lift, holdTime)
  }

  function drag({ clientX: x, clientY: y }: PointerEvent) {
    if (touched && Math.abs(x - touched.x) > Math.abs(y - touched.y)) touched.lift()
    if (!dragged.value) return
    dragged.value = { ...dragged.value, x, y }
    const indexOf = (name?: string) => tiles.value.findIndex(({ Name }) => Name === name)
    const to = indexOf(document.elementFromPoint(x, y)?.closest<HTMLElement>('[data-name]')?.dataset.name)
    if (to >= 0) tiles.value.splice(to, 0, ...tiles.value.splice(indexOf(dragged.value.Name), 1))
  }

  function drop() {
    clearTimeout(timer)
    touched = undefined
    dragged.value = undefined
  }
  onBeforeUnmount(drop)

  return { dragged, press, drag, drop }
}
