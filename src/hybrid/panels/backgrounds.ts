/** The backgrounds for the models. */
import type { Colour } from '../scene/elements'

/**
 * Parts are red, green and blue, in this order, each from 0 to 255.
 */
export const backColours: Record<string, Colour> = {
  blue: [45, 123, 255],
  white: [255, 255, 255],
  grey: [237, 237, 237],
  black: [2, 16, 25]
}
export const backPicture = '/static/img/model/pz.jpg'
