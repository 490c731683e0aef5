/** How records refer to elements of a project's models. */
import type { ElementName } from '@/common/elements'
import { changeJson } from '@/entities/json'

/** An element in the selection. Records store it in this format in `RelationComponent`. */
export interface SelectedElement extends ElementName {
  /** The model's display name. */
  ModelName: string
  /** The view in which the element was selected. */
  ViewPos?: string
  /** The tapped point, as "x,y,z" in millimetres. */
  currentPos?: string
}

export type Given<T> = string | T | readonly T[] | null | undefined

/** Returns the elements of a list, of a single value, or of a JSON string of either, such as "null". */
export function listOf<T>(given: Given<T>): readonly T[] {
  const value = changeJson<T | T[]>(given)
  return value == null ? [] : ([value].flat() as T[])
}

export type Colour = readonly [red: number, green: number, blue: number]

/** Parses a colour such as "r,g,b" or "rgb(r,g,b)". Invalid channels are 0, and all are limited to 0 to 255. */
export function colourOf(text: string): Colour {
  const [red = 0, green = 0, blue = 0] = text
    .replace(/^rgba?\(/i, '')
    .split(',')
    .map(part => Math.trunc(Math.min(255, Math.max(0, Number.parseFloat(part) || 0))))
  return [red, green, blue]
}

/** Converts a colour such as "255,153,0" to "#ff9900". */
export const colorRGBtoHex = (text: string): string =>
  `#${colourOf(text)
    .map(part => part.toString(16).padStart(2, '0'))
    .join('')}`

/** Converts a colour such as "#ff9900" or "#f90" to red, green and blue. An invalid colour is black. */
export function colorRgb(hex: string): Colour {
  const digits = /^#?([\da-f]{6}|[\da-f]{3})$/i.exec(hex)?.[1] ?? '000'
  const [red = 0, green = 0, blue = 0] =
    (digits.length === 3 ? digits.replaceAll(/./g, '$&$&') : digits).match(/../g)?.map(part => Number.parseInt(part, 16)) ?? []
  return [red, green, blue]
}
