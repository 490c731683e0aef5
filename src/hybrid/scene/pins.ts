/** Labels that stay over a point of the models: of records, and of elements that clash. */
import './pins.css'
import { ref } from 'vue'
import type { Engine } from '../engine/engine'
import type { Colour } from './elements'
import type { Models } from './models'

/** The colours of pins and of what they stand for, taken in turn. */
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

interface Pin {
  /** "x,y,z" in millimetres. */
  position: string
  caption: string
  /** Without one, nothing but the text stands there. */
  colour?: Colour
  tap?: () => void
}

export type Pins = ReturnType<typeof createPins>

export function createPins({ commands }: Engine, models: Models) {
  /** Names of the labels that stand. */
  const markerArray: string[] = []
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
      pin.textContent = caption
      if (tap) pin.onclick = tap
      const name = `marker${markerArray.length}`
      if (commands.AddHtmlMarker(position, pin, name)) markerArray.push(name)
    },

    /** Takes away every pin, and with them the display as lines. */
    RemoveAllMarker(): void {
      SetWireFrame(false)
      for (const name of markerArray.splice(0)) commands.RemoveMarker(name)
    }
  }
}
