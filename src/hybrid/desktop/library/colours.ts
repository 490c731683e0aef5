/** Converts colours between the format of styles and the one that the functions of `Model` accept. */
import { colorRgb as channelsOf, colorRGBtoHex } from '../../scene/elements'

/** Converts a colour such as "#ff9900" or "#f90" to "255,153,0", as `Model` expects it. Returns other texts in lower case. */
export const colorRgb = (text: string): string => (/^#([\da-f]{3}|[\da-f]{6})$/i.test(text) ? channelsOf(text).join() : text.toLowerCase())

/** Converts a colour such as "255,153,0" or "rgb(255,153,0)" to "#ff9900". Returns other texts unchanged. */
export const colorHex = (text: string): string =>
  /^(rgb\()?\s*\d+(\s*,\s*\d+){2}\s*\)?$/i.test(text) && text.match(/\d+/g)?.every(channel => Number(channel) <= 255)
    ? colorRGBtoHex(text)
    : text
