/** Labels at points of the models, for records and for clashes. */
import './pins.css'
import { ref } from 'vue'
import type { Engine } from '../engine/engine'
import type { Colour } from './elements'
import type { Models } from './models'

/** The colours of the pins, in this order. */
export const tudingico: readonly Colour[] = [
  [0, 255, 204],
  [153, 51, 255],
  [204, 255, 0],
  [255, 0, 255],
  [255, 102, 0],
  [0, 204, 0],
  [255, 204, 0],
  [255, 255, 51],
  [255, 51, 0],
  [255, 51, 102],
  [51, 255, 255],
  [51, 51, 255]
]
export const pinColour = (turn: number): Colour => tudingico[turn % tudingico.length] as Colour

export interface Pin {
  /** As "x,y,z" in millimetres */
  position: string
  caption: string
  /** Without a colour, only the text is shown. */
  colour?: Colour
  tap?: () => void
}

export type Pins = ReturnType<typeof createPins>

interface Placed extends Pick<Pin, 'position'> {
  button: HTMLElement
  /** Width in pixels, measured after the first rendering */
  width?: number
}
/** Height of a pin and its margin, in pixels */
const row = 36
/** The corners of the view that pins must not cover, in pixels: the buttons on the left, and the view cube on the right. */
const buttons = { width: 176, height: 52 }
const cube = { width: 130, height: 96 }

export function createPins({ commands, container, frame }: Engine, models: Models) {
  /** Names of the current labels */
  const markerArray: string[] = []
  const placed: Placed[] = []

  /**
   * Raises pins that would cover others, so that all can be read and tapped. A pin that would then be under the buttons or the view cube
   * hangs below its point, if there is room. Each pin is on the side of its point with more space.
   */
  function spread(): void {
    const isCubeShown = !!container.querySelector<HTMLElement>('.view-cube')?.offsetWidth
    const taken: { left: number; right: number; bottom: number }[] = []
    /** Returns the nearest free position between two edges. Its cost is the distance, and more for each pixel that is cut off. */
    const placeAt = (foot: number, width: number, left: number, right: number) => {
      const beside = taken.filter(other => left < other.right && other.left < right)
      const find = (bottom: number, step: number): number => {
        const other = beside.find(other => Math.abs(other.bottom - bottom) < row)
        return other ? find(other.bottom + step, step) : bottom
      }
      const isUnderCube = isCubeShown && right > container.clientWidth - cube.width
      const highest = row + Math.max(left < buttons.width ? buttons.height : 0, isUnderCube ? cube.height : 0)
      const above = find(foot, -row)
      const below = find(Math.max(foot, highest), row)
      const isCovered = foot > 0 && above < highest
      const isFull = isCovered && below > container.clientHeight
      const bottom = isCovered && !isFull ? below : above
      const cut = width - (right - left)
      return { left, right, bottom, cut, cost: isFull ? Number.POSITIVE_INFINITY : Math.abs(bottom - foot) + 10 * cut }
    }
    const points = placed.map(pin => ({ pin, at: commands.Get2dPosBy3dPos(pin.position) })).sort((a, b) => b.at[1] - a.at[1])
    for (const { pin, at } of points) {
      const [x, y] = at
      // Whole pixels: with rounding errors, a position could seem to be taken by the pin from which it was calculated, forever.
      const foot = Math.round(y)
      pin.width ??= pin.button.offsetWidth
      const ahead = placeAt(foot, pin.width, x, Math.min(x + pin.width, container.clientWidth))
      const back = placeAt(foot, pin.width, Math.max(x - pin.width, 0), x)
      const isBack = back.cost < ahead.cost
      const place = isBack ? back : ahead
      taken.push(place)
      pin.button.classList.toggle('back', isBack)
      pin.button.style.maxWidth = place.cut ? `${pin.width - place.cut}px` : ''
      pin.button.style.setProperty('--stem', `${foot - place.bottom}px`)
      // Stems are behind the captions that they cross.
      const label = pin.button.parentElement as HTMLElement
      label.style.zIndex = `${Math.min(place.bottom, foot)}`
    }
  }
  frame.onDrawn(spread)
  /** Whether the models are shown as wireframes. */
  const wireframe = ref(false)

  function SetWireFrame(on: boolean): void {
    if (wireframe.value === on) return
    wireframe.value = on
    for (const { tag } of models.list.value) {
      if (on) commands.SetModelWireFrame(tag)
      else commands.SetModelNomal(tag)
    }
  }

  return {
    wireframe,
    SetWireFrame,

    add({ position, caption, colour, tap }: Pin): void {
      const pin = document.createElement('button')
      pin.type = 'button'
      pin.className = colour ? 'scene-pin' : 'scene-label'
      if (colour) pin.style.setProperty('--c', `rgb(${colour.join()})`)
      pin.appendChild(document.createElement('span')).textContent = caption
      if (tap) pin.onclick = tap
      const name = `marker${markerArray.length}`
      if (!commands.AddHtmlMarker(position, pin, name)) return
      markerArray.push(name)
      if (colour) placed.push({ button: pin, position })
    },

    /** Resets the camera to the home view if most pins are outside the view. */
    bringIntoView(): void {
      const isSeen = ({ position }: Placed): boolean => {
        const [x, y] = commands.Get2dPosBy3dPos(position)
        return x > 0 && y > 0 && x < container.clientWidth && y < container.clientHeight
      }
      if (placed.filter(isSeen).length < placed.length / 2) commands.ResetViewPort()
    },

    /** Removes all pins, and ends the wireframe mode. */
    RemoveAllMarker(): void {
      SetWireFrame(false)
      placed.length = 0
      for (const name of markerArray.splice(0)) commands.RemoveMarker(name)
    }
  }
}
