/*
 * Reports an expired session repeatedly and checks in the shared dialog state that one refusal
 * leaves no question open.
 */
import { expect, test } from 'vitest'
import { dialogState } from './runtime/dialogs'
import { sessionCalls } from './session'

test('if the session expires during six requests, a single dialog opens', async () => {
  for (let call = 0; call < 6; call++) sessionCalls.onExpired('登录已过期')
  await Promise.resolve()
  expect(dialogState.question?.content).toMatchObject({ caption: '温馨提示', title: '登录已过期' })
  dialogState.question?.answer(false)
  // The timer fires after the pending promise callbacks, so a queued second dialog would show.
  await new Promise(done => setTimeout(done))
  expect(dialogState.question).toBeUndefined()
})
