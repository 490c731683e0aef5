import { countFrom, type Origin, originOf } from './origin'
import { PackageError, unpack } from './package'

/** Coloured points: three metres and three colour bytes each. */
export interface CloudData {
  /** Where the cloud stands; its points count from here. */
  origin: Origin
  position: Float32Array
  colour: Uint8Array
}

export function readCloud(archive: Uint8Array, stem: string): CloudData {
  const files = unpack(archive, [`${stem}.pos`, `${stem}.color`])
  const places = files[`${stem}.pos`] as Uint8Array
  const colour = files[`${stem}.color`] as Uint8Array
  if (places.length % 12 || colour.length * 4 !== places.length) throw new PackageError('has points without place or colour')
  const position = new Float32Array(places.buffer, places.byteOffset, places.length / 4)
  // Metres need places that are nearer to each other.
  const origin = originOf(position, 2 ** 7)
  return { origin, position: countFrom(origin, position), colour }
}
