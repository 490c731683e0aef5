import { expect, test } from 'vitest'
import { readGuide } from './desktop-api'

test('the guide of the desktop library lists what it has now: `npm run docs` writes it', () => {
  const { written, current } = readGuide()
  expect(written).toBe(current)
})
