/*
 * Runs `$tip` on fake timers and observes it through `dialogState`, where its messages, loading
 * mask and questions appear.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dialogState } from '@/runtime/dialogs'
import { $tip } from './tip'

beforeEach(() => {
  vi.useFakeTimers()
  // Tests share the app's state: a toast of another test may still be open.
  dialogState.message = undefined
})
afterEach(() => {
  vi.useRealTimers()
})

test('a toast opens after a short delay, and closes by itself', () => {
  const next = vi.fn()
  // The toast opens at 300 ms and the callback runs at 500. The duration of 500 counts from the
  // opening, so the toast closes at 800.
  $tip.toast('切勿重复添加！', next, 'none', 500)
  expect(dialogState.message).toBeUndefined()
  vi.advanceTimersByTime(300)
  expect(dialogState.message).toMatchObject({ text: '切勿重复添加！' })
  expect(next).not.toHaveBeenCalled()
  vi.advanceTimersByTime(200)
  expect(next).toHaveBeenCalledOnce()
  vi.advanceTimersByTime(300)
  // The message of another test may have waited for this one to close.
  expect(dialogState.message?.text).not.toBe('切勿重复添加！')
})

test('several loading operations share one mask', () => {
  $tip.loading()
  $tip.loading('保存中')
  // The second title is ignored because the mask is already open. Calls aren't counted, so one
  // `loaded` hides it.
  expect(dialogState.loading).toBe('加载中')
  $tip.loaded()
  expect(dialogState.loading).toBeUndefined()
})

test('the confirm dialog resolves if the user confirms, and rejects otherwise', async () => {
  const answers = [true, false].map(async answer => {
    const asked = $tip.confirm('删除？')
    // The text to confirm arrives as `title`, while the title parameter of `confirm` becomes the
    // `caption`.
    await vi.waitFor(() => expect(dialogState.question?.content).toMatchObject({ caption: '提示', title: '删除？', cancel: true }))
    dialogState.question?.answer(answer)
    return asked
  })
  await expect(answers[0]).resolves.toBeUndefined()
  await expect(answers[1]).rejects.toThrow()
})
