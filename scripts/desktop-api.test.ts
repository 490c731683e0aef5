import { expect, test } from 'vitest'
import { readGuide } from './desktop-api'

test('the guide of the desktop library is up to date: `npm run docs` updates it', () => {
  const { written, current } = readGuide()
  expect(written).toBe(current)
})
