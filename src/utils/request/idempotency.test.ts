import { expect, test } from 'vitest'
import { createSubmission, keyWrite } from './idempotency'

const lost = undefined
/** Sends several writes at once, each with the given response status. Returns their idempotency keys. */
const sendAll = (...writes: [body: object, status?: number][]): string[] => {
  const keyed = writes.map(([body]) => keyWrite('POST', '/api/Station', body))
  for (const [i, write] of keyed.entries()) write.settle(writes[i]?.[1])
  return keyed.map(({ key }) => key)
}
const [a, b, c] = [{ Name: 'a' }, { Name: 'b' }, { Name: 'c' }]

test('outside a form, a write is a retry only if it is equal to one with a lost response', () => {
  const [first] = sendAll([a, lost])
  expect(sendAll([b, 200])).not.toEqual([first])
  expect(sendAll([a, 500])).toEqual([first])
  expect(sendAll([a, 200])).toEqual([first])
  expect(sendAll([a, 200])).not.toEqual([first])
  const [one, other] = sendAll([a, 200], [a, 200])
  expect(one).not.toBe(other)
})

test("a form's writes keep their keys until it is saved, even if the user changes values", async () => {
  const submit = createSubmission()
  const send = async (isSaved: boolean, ...writes: [body: object, status?: number][]) => {
    let keys: string[] = []
    await submit(async () => {
      keys = sendAll(...writes)
      return isSaved
    })
    return keys
  }
  const first = await send(false, [a, lost])
  // The server rejects the changed values, but may have stored the first attempt.
  expect(await send(false, [b, 400])).toEqual(first)
  expect(await send(false, [c, 200])).toEqual(first)
  // A later step has failed.
  expect(await send(true, [b, 200])).toEqual(first)
  expect(await send(false, [b, 400])).not.toEqual(first)

  // Of several records, one was rejected. Its correction must not overwrite another.
  const [stored, unknown, rejected] = await send(false, [a, 200], [b, lost], [c, 400])
  const [retried, corrected] = await send(true, [{ Name: 'b2' }, 200], [{ Name: 'c2' }, 200])
  expect(retried).toBe(unknown)
  expect([stored, unknown, rejected]).not.toContain(corrected)
})
