import type { Codec } from './codecs'
import { changeJson } from './json'

/** A place that the user has selected. */
export interface LocationPick {
  name: string
  address: string
  latitude: number
  longitude: number
  code?: string
}
/** A place as it is stored. Records contain a list with one place. */
interface StoredPlace {
  Pos: [longitude: number, latitude: number]
  Title?: string | null
}

/** Reads a place in either format. Returns `undefined` for any other value. */
export function readPlace(value: unknown): LocationPick | undefined {
  try {
    const parsed = changeJson<LocationPick | StoredPlace[]>(value)
    if (!Array.isArray(parsed)) return parsed?.address || parsed?.longitude ? parsed : undefined
    const [place] = parsed
    const name = place?.Title ?? ''
    return place && { name, address: name, longitude: place.Pos[0], latitude: place.Pos[1] }
  } catch {
    return
  }
}

export const place: Codec<LocationPick | undefined> = {
  name: 'place',
  read: readPlace,
  write: picked => JSON.stringify(picked ? [{ Pos: [picked.longitude, picked.latitude], Title: picked.address }] : []),
  show: picked => picked?.address ?? ''
}
