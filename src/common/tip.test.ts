import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dialogState } from '@/runtime/dialogs'
import { $tip } from './tip'

beforeEach(() => {
  vi.useFakeTimers()
  // Tests share the app's state: another one may have said something just now.
  dialogState.message = undefined
})
afterEach(() => {
  vi.useRealTimers()
})

test('a message waits until the page has settled, then goes by itself', () => {
  const next = vi.fn()
  $tip.toast('切勿重复添加！', next, 'none', 500)
  expect(dialogState.message).toBeUndefined()
  vi.advanceTimersByTime(300)
  expect(dialogState.message).toMatchObject({ text: '切勿重复添加！' })
  expect(next).not.toHaveBeenCalled()
  vi.advanceTimersByTime(200)
  expect(next).toHaveBeenCalledOnce()
  vi.advanceTimersByTime(300)
  expect(dialogState.message).toBeUndefined()
})

test('several loads share one mask', () => {
  $tip.loading()
  $tip.loading('保存中')
  expect(dialogState.loading).toBe('加载中')
  $tip.loaded()
  expect(dialogState.loading).toBeUndefined()
})

test('only an agreement goes on', async () => {
  const answers = [true, false].map(async answer => {
    const asked = $tip.confirm('删除？')
    await vi.waitFor(() => expect(dialogState.question?.what).toMatchObject({ caption: '提示', title: '删除？', cancel: true }))
    dialogState.question?.answer(answer)
    return asked
  })
  await expect(answers[0]).resolves.toBeUndefined()
  await expect(answers[1]).rejects.toThrow()
})
