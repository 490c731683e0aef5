/** Labels that stay over a point of the models: of records, and of elements that clash. */
import './pins.css'
import { ref } from 'vue'
import type { Engine } from '../engine/engine'
import type { Colour } from './elements'
import type { Models } from './models'

/** The colours of pins, taken in turn. */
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
  /** "x,y,z" in millimetres. */
  position: string
  caption: string
  /** Without one, nothing but the text stands there. */
  colour?: Colour
  tap?: () => void
}

export type Pins = ReturnType<typeof createPins>

interface Placed extends Pick<Pin, 'position'> {
  button: HTMLElement
  /** In pixels, once it has been drawn. */
  width?: number
}
/** The height of a pin with some room, in pixels. */
const row = 36

export function createPins({ commands, container, frame }: Engine, models: Models) {
  /** Names of the labels that stand. */
  const markerArray: string[] = []
  const placed: Placed[] = []

  /** Lifts pins that would cover others on a stem, so that all can be read and tapped. Each lies on the side with more room. */
  function spread(): void {
    const taken: { left: number; right: number; bottom: number }[] = []
    /** The lowest free place for a pin whose left edge is given. */
    const placeAt = (left: number, width: number, foot: number) => {
      const beside = taken.filter(other => left < other.right && other.left < left + width)
      let bottom = foot
      const covered = () => beside.find(other => Math.abs(other.bottom - bottom) < row)
      for (let other = covered(); other; other = covered()) bottom = other.bottom - row
      return { left, right: left + width, bottom }
    }
    const points = placed.map(pin => ({ pin, at: commands.Get2dPosBy3dPos(pin.position) })).sort((a, b) => b.at[1] - a.at[1])
    for (const { pin, at } of points) {
      const [x, foot] = at
      pin.width ??= pin.button.offsetWidth
      const ahead = placeAt(x, pin.width, foot)
      const back = placeAt(x - pin.width, pin.width, foot)
      const isBack = back.left >= 0 && (ahead.right > container.clientWidth || back.bottom > ahead.bottom)
      const place = isBack ? back : ahead
      taken.push(place)
      pin.button.classList.toggle('back', isBack)
      pin.button.style.setProperty('--stem', `${foot - place.bottom}px`)
    }
  }
  frame.onDrawn(spread)
  /** Whether the models show as lines. */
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

    /** Goes home when most of the pins are out of view. */
    bringIntoView(): void {
      const isSeen = ({ position }: Placed): boolean => {
        const [x, y] = commands.Get2dPosBy3dPos(position)
        return x > 0 && y > 0 && x < container.clientWidth && y < container.clientHeight
      }
      if (placed.filter(isSeen).length < placed.length / 2) commands.ResetViewPort()
    },

    /** Takes away every pin, and with them the display as lines. */
    RemoveAllMarker(): void {
      SetWireFrame(false)
      placed.length = 0
      for (const name of markerArray.splice(0)) commands.RemoveMarker(name)
    }
  }
}
