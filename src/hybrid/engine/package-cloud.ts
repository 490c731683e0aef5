import { PackageError, unpack } from './archive'
import { countFrom, type Origin, originOf } from './origin'

/** Coloured points: a position in metres and three colour bytes for each. */
export interface CloudData {
  /** The position of the cloud. Its points are relative to it. */
  origin: Origin
  position: Float32Array
  colour: Uint8Array
}

export async function readCloud(archive: Uint8Array, stem: string): Promise<CloudData> {
  const files = await unpack(archive, [`${stem}.pos`, `${stem}.color`])
  const places = files[`${stem}.pos`] as Uint8Array
  const colour = files[`${stem}.color`] as Uint8Array
  if (places.length % 12 || colour.length * 4 !== places.length) throw new PackageError('has points without place or colour')
  const position = new Float32Array(places.buffer, places.byteOffset, places.length / 4)
  // Coordinates in metres need a finer grid of origins.
  const origin = originOf(position, 2 ** 7)
  return { origin, position: countFrom(origin, position), colour }
}
