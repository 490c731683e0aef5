import { PackageError, unpack } from './package'

/** Coloured points: three metres and three colour bytes each. */
export interface CloudData {
  position: Float32Array
  colour: Uint8Array
}

export function readCloud(archive: Uint8Array, stem: string): CloudData {
  const files = unpack(archive, [`${stem}.pos`, `${stem}.color`])
  const places = files[`${stem}.pos`] as Uint8Array
  const colour = files[`${stem}.color`] as Uint8Array
  if (places.length % 12 || colour.length * 4 !== places.length) throw new PackageError('has points without place or colour')
  return { position: new Float32Array(places.buffer, places.byteOffset, places.length / 4), colour }
}
