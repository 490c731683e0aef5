/** Labels at points of the models, for records and for clashes. */
import './pins.css'
import { ref } from 'vue'
import type { Engine } from '../engine/engine'
import type { Camera } from './camera'
import type { Colour } from './elements'
import type { Models } from './models'
import { arrangePins, dot } from './pinLayout'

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

export function createPins({ commands, container, frame }: Engine, models: Models, camera: Camera) {
  /** Names of the current labels */
  const markerArray: string[] = []
  const placed: Placed[] = []

  function spread(): void {
    const { clientWidth: width, clientHeight: height } = container
    const isCubeShown = !!container.querySelector<HTMLElement>('.view-cube')?.offsetWidth
    const feet = placed.map(pin => {
      const [x, y] = commands.Get2dPosBy3dPos(pin.position)
      pin.width ??= pin.button.offsetWidth
      // Whole pixels: with rounding errors, a position could seem to be taken by the pin from which it was calculated, forever.
      return { button: pin.button, x, y: Math.round(y), width: pin.width }
    })
    feet.sort((a, b) => b.y - a.y)
    for (const [i, { left, right, bottom }] of arrangePins({ width, height, isCubeShown }, feet).entries()) {
      const { button, x, y, width } = feet[i] as (typeof feet)[number]
      button.classList.toggle('back', left < x)
      button.classList.toggle('dot', right - left <= dot)
      button.style.maxWidth = right - left < width ? `${right - left}px` : ''
      button.style.setProperty('--stem', `${y - bottom}px`)
      // Stems are behind the captions that they cross.
      const label = button.parentElement as HTMLElement
      label.style.zIndex = `${Math.min(bottom, y)}`
    }
  }
  frame.onDrawn(spread)
  let handleRemoval = (): void => {}
  /** Whether the models are shown as wireframes. */
  const wireframe = ref(false)

  function SetWireFrame(on: boolean): void {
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

    /** Shows the whole scene if most pins are outside the view. */
    bringIntoView(): void {
      const isSeen = ({ position }: Placed): boolean => {
        const [x, y] = commands.Get2dPosBy3dPos(position)
        return x > 0 && y > 0 && x < container.clientWidth && y < container.clientHeight
      }
      if (placed.filter(isSeen).length < placed.length / 2) camera.show({})
    },

    /** Registers what ends together with the current pins. */
    onRemoved(handle: () => void): void {
      handleRemoval = handle
    },
    /** Removes all pins, and ends the wireframe mode. */
    RemoveAllMarker(): void {
      handleRemoval()
      SetWireFrame(false)
      placed.length = 0
      for (const name of markerArray.splice(0)) commands.RemoveMarker(name)
    }
  }
}
