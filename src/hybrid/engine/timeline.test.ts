/*
 * Drives a timeline by hand with chosen elapsed times, so no clock is involved. The recorded
 * callbacks show how time passes between parts, pauses and owners.
 */
import { expect, test, vi } from 'vitest'
import { createTimeline } from './timeline'

test('the steps of an animation follow each other without gaps, and can be paused', () => {
  const timeline = createTimeline(() => {})
  const seen: string[] = []
  const leg = (name: string, delay = 0) => ({
    duration: 100,
    delay,
    update: (share: number) => seen.push(`${name} ${share}`),
    end: () => seen.push(`${name} end`)
  })
  timeline.play('tour', [leg('a'), leg('b', 50), leg('c')])
  // After 125 ms, 'a' has ended and 25 ms are left, which is within the delay of 'b', so nothing
  // else is seen. The last step leaves 'b' 225 ms after its delay: 100 finish it and 125 finish
  // 'c'.
  const steps = [50, 75, 75, 175].map(elapsed => {
    seen.length = 0
    return [timeline.advance(elapsed), ...seen]
  })
  expect(steps).toEqual([
    [true, 'a 0.5'],
    [true, 'a 1', 'a end'],
    [true, 'b 0.5'],
    [false, 'b 1', 'b end', 'c 1', 'c end']
  ])

  timeline.play('tour', [leg('a')])
  timeline.pause('tour')
  expect(timeline.advance(80)).toBe(false)
  timeline.resume('tour')
  seen.length = 0
  timeline.advance(20)
  expect(seen).toEqual(['a 0.2'])
})

test('a new animation replaces only the previous one with the same name', () => {
  const wake = vi.fn()
  const timeline = createTimeline(wake)
  const [old, other, next] = [vi.fn(), vi.fn(), vi.fn()]
  timeline.play('camera', [{ duration: 100, update: old }])
  timeline.play('clip', [{ duration: 100, update: other }])
  timeline.play('camera', [{ duration: 100, update: next }])
  timeline.advance(50)
  timeline.clear('camera')
  timeline.advance(10)
  // The first update is replaced before any time passes, so it gets no calls.
  expect([old, next, other].map(update => update.mock.calls)).toEqual([[], [[0.5]], [[0.5], [0.6]]])
  expect(wake).toHaveBeenCalledTimes(3)
})
