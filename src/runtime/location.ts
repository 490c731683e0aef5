/**
 * The position of the phone, and requests to a map service: places, addresses, weather. Without the settings for the service, only
 * the position is available.
 */
import { Geolocation } from '@capacitor/geolocation'
import { mapKey, mapServer } from '@/settings'
import { isNative } from './native'

/** In the coordinates of Chinese maps (GCJ-02), which differ from GPS by some hundred metres. */
export interface Position {
  longitude: number
  latitude: number
}
export interface Address {
  /** The full address in one line. */
  address: string
  city: string
  district: string
  /** The official code of the district, for weather requests. */
  code: string
}
export interface FoundPlace extends Position {
  name: string
  address: string
}

export const locationDenied = '访问位置被拒绝'
/** The messages for the error codes of browsers and phones. */
const reasons: Record<string | number, string> = {
  1: locationDenied,
  'OS-PLUG-GLOC-0003': locationDenied,
  'OS-PLUG-GLOC-0007': '请打开手机的定位服务'
}

/** Returns the current position. Rejects with a message for the user if permission is denied or the position is unavailable. */
export async function locateDevice(): Promise<Position> {
  try {
    // Rejects if the location services of the phone are switched off.
    if (isNative) await Geolocation.requestPermissions({ permissions: ['location'] })
    const { coords } = await Geolocation.getCurrentPosition({ enableHighAccuracy: true, timeout: 15_000, maximumAge: 60_000 })
    return toMapCoordinates(coords)
  } catch (error) {
    const { code = '' } = error as { code?: string | number }
    throw new Error(reasons[code] ?? '暂时无法获取位置')
  }
}

export const hasMapService: boolean = mapServer !== '' && mapKey !== ''

type Answer = Record<string, unknown>

/** Sends a request to the map service: "/v3/place/text", "/v3/geocode/regeo", "/v3/weather/weatherInfo". */
async function fetchFromMap<T extends Answer>(path: string, query: Record<string, string>): Promise<T> {
  const answer = await fetch(`${mapServer}${path}?${new URLSearchParams({ ...query, key: mapKey })}`)
  const body: T & { status?: string; info?: string } = await answer.json()
  if (body.status !== '1') throw new Error(`The map service refuses: ${body.info ?? answer.status}`)
  return body
}

/** The service returns an empty list for an unknown value. */
const text = (value: unknown): string => (typeof value === 'string' ? value : '')

export async function fetchAddress({ longitude, latitude }: Position): Promise<Address> {
  const { regeocode } = await fetchFromMap<{ regeocode: { formatted_address: unknown; addressComponent: Answer } }>('/v3/geocode/regeo', {
    location: `${longitude.toFixed(6)},${latitude.toFixed(6)}`
  })
  const { province, city, district, adcode } = regeocode.addressComponent
  // The four municipalities are provinces without a city.
  return { address: text(regeocode.formatted_address), city: text(city) || text(province), district: text(district), code: text(adcode) }
}

/** Returns the current weather, such as "多云27℃". Without a district, the service uses the phone's IP address. */
export async function fetchWeather(district?: string): Promise<string> {
  const city = district || text((await fetchFromMap('/v3/ip', {})).adcode)
  const { lives } = await fetchFromMap<{ lives: Answer[] }>('/v3/weather/weatherInfo', { city })
  const [now] = lives
  return now ? `${text(now.weather)}${text(now.temperature)}℃` : ''
}

export async function findPlaces(word: string): Promise<FoundPlace[]> {
  const { pois } = await fetchFromMap<{ pois: Answer[] }>('/v3/place/text', { keywords: word, offset: '20' })
  return pois.map(({ name, location, ...place }) => {
    const [longitude = 0, latitude = 0] = text(location).split(',').map(Number)
    const address = [place.pname, place.cityname, place.adname, place.address].map(text)
    return { name: text(name), address: [...new Set(address)].join(''), longitude, latitude }
  })
}

/** Converts GPS coordinates to those of Chinese maps (WGS-84 to GCJ-02). Outside China both are the same. */
export function toMapCoordinates({ longitude, latitude }: Position): Position {
  if (longitude < 72 || longitude > 138 || latitude < 0.8 || latitude > 56) return { longitude, latitude }
  const { sin, cos, sqrt, abs, PI } = Math
  const x = longitude - 105
  const y = latitude - 35
  const wave = (size: number, angle: number) => (size * sin(angle * PI) * 2) / 3
  const ripple = wave(20, 6 * x) + wave(20, 2 * x)
  const north = -100 + 2 * x + 3 * y + 0.2 * y * y + 0.1 * x * y + 0.2 * sqrt(abs(x)) + ripple
  const east = 300 + x + 2 * y + 0.1 * x * x + 0.1 * x * y + 0.1 * sqrt(abs(x)) + ripple
  const up = north + wave(20, y) + wave(40, y / 3) + wave(160, y / 12) + wave(320, y / 30)
  const right = east + wave(20, x) + wave(40, x / 3) + wave(150, x / 12) + wave(300, x / 30)

  const radius = 6378245
  const flattening = 0.006693421622965943
  const angle = (latitude * PI) / 180
  const bend = 1 - flattening * sin(angle) ** 2
  return {
    longitude: longitude + (right * 180) / ((radius / sqrt(bend)) * cos(angle) * PI),
    latitude: latitude + (up * 180) / (((radius * (1 - flattening)) / (bend * sqrt(bend))) * PI)
  }
}
