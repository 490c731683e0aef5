/*
 * Checks the conversion of coordinates, then how answers of the map service are turned into
 * addresses, places and weather. `fetch` is replaced by a stub, so no request leaves the test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { fetchAddress, fetchWeather, findPlaces, toMapCoordinates } from './location'

afterEach(() => {
  vi.unstubAllGlobals()
})

// The first point moves by 0.006244° east and 0.001404° north; the second lies outside China and
// must stay as it is.
test.each([
  [
    { longitude: 116.404, latitude: 39.915 },
    { longitude: 116.410244, latitude: 39.916404 }
  ],
  [
    { longitude: 2.3522, latitude: 48.8566 },
    { longitude: 2.3522, latitude: 48.8566 }
  ]
])('positions in China are converted to the offset of Chinese maps', (told, shown) => {
  const { longitude, latitude } = toMapCoordinates(told)
  expect(longitude).toBeCloseTo(shown.longitude, 6)
  expect(latitude).toBeCloseTo(shown.latitude, 6)
})

test('responses of the map service are read, including its errors and the empty lists that it sends for missing values', async () => {
  // Whatever the URL, the stub gives the same body until `answer` is called again, in a new
  // response each time because a body can be read only once.
  const answer = (body: object) => vi.stubGlobal('fetch', async () => Response.json(body))

  // `city` is an empty list here, so the province is expected in its place.
  answer({
    status: '1',
    regeocode: {
      formatted_address: '北京市东城区某路1号',
      addressComponent: { province: '北京市', city: [], district: '东城区', adcode: '110101' }
    }
  })
  expect(await fetchAddress({ longitude: 116.4, latitude: 39.9 })).toEqual({
    address: '北京市东城区某路1号',
    city: '北京市',
    district: '东城区',
    code: '110101'
  })

  // The province and city are equal and must appear once in the address, while the empty `address`
  // adds nothing.
  answer({
    status: '1',
    pois: [{ name: '三号门', pname: '北京市', cityname: '北京市', adname: '东城区', address: [], location: '116.4,39.9' }]
  })
  expect(await findPlaces('三号')).toEqual([{ name: '三号门', address: '北京市东城区', longitude: 116.4, latitude: 39.9 }])

  answer({ status: '1', adcode: '110101', lives: [{ weather: '多云', temperature: '27' }] })
  expect(await fetchWeather()).toBe('多云27℃')

  // The HTTP status is still 200; only `status` in the body tells of the failure.
  answer({ status: '0', info: 'INVALID_USER_KEY' })
  await expect(findPlaces('三号')).rejects.toThrow('INVALID_USER_KEY')
})
