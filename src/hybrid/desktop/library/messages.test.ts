/*
 * Checks the blinking title with fake timers: the second message must not save the first one's
 * text as the original title, and focus must stop the blinking.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { _Notification } from './messages'

afterEach(() => vi.useRealTimers())

test('the page gets its own title back when the user returns to it after a message', async () => {
  vi.useFakeTimers()
  document.title = '巡视'
  await _Notification('第一条')
  vi.advanceTimersByTime(500)
  await _Notification('第二条')
  vi.advanceTimersByTime(500)
  expect(document.title).toBe('【新消息】第二条')
  dispatchEvent(new Event('focus'))
  vi.advanceTimersByTime(1000)
  expect(document.title).toBe('巡视')
})
