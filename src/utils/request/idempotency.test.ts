/*
 * Checks when a repeated write gets the idempotency key of an earlier one: outside a submission,
 * in repeated tries of a form, for several records or uploads, and in submissions that overlap.
 * `begin` obtains a write, `sendAll` settles a batch of them with given statuses, and `createForm`
 * runs such batches in one submission. Keys are compared only with each other. Steps within a test
 * build on the keys that earlier steps left behind, so their order matters.
 */
import { afterEach, beforeEach, expect, type MockInstance, test, vi } from 'vitest'
import { forRecord, keyWrite } from './idempotency'
import { createSubmission, keepSubmission } from './submission'

/**
 * A write settled without a status has had no response.
 */
const lost = undefined
type Body = object | FormData
const begin = (body: Body, record?: string) => {
  const key = () => keyWrite('POST', '/api/Station', undefined, body, true)
  let write: ReturnType<typeof key> | undefined
  // The promise isn't awaited: `write` is set here only if `forRecord` calls back synchronously.
  // Otherwise the next line would request a key without the record.
  if (record) void forRecord(record, async () => (write = key()))
  return write ?? key()
}
/** Sends several writes at once, each with the given response status. Returns their idempotency keys. */
const sendAll = (...writes: [body: Body, status?: number, record?: string][]): string[] => {
  // Requests all keys before settling any, so the writes of one call are under way at the same
  // time.
  const keyed = writes.map(([body, , record]) => begin(body, record))
  for (const [i, write] of keyed.entries()) write.settle(writes[i]?.[1], `response ${i}`)
  return keyed.map(({ key }) => key)
}
const [a, b, c] = [{ Name: 'a' }, { Name: 'b' }, { Name: 'c' }]

let reported: MockInstance<typeof console.error>
beforeEach(() => {
  reported = vi.spyOn(console, 'error').mockImplementation(() => {})
})
// Restoring the spy lets the next test start with a call count of zero.
afterEach(() => reported.mockRestore())

test('outside a submission, a write is a retry only if it is equal to one with a lost response, and input is reported', () => {
  const [first] = sendAll([a, lost])
  expect(reported).toHaveBeenCalledOnce()
  expect(sendAll([b, 200])).not.toEqual([first])
  // Status 500 leaves open whether the record was stored, so the key must survive it. Only the 200
  // below ends its use, and the equal write after that gets a new one.
  expect(sendAll([a, 500])).toEqual([first])
  expect(sendAll([a, 200])).toEqual([first])
  expect(sendAll([a, 200])).not.toEqual([first])
  // Two equal writes at once are two records, not a retry.
  const [one, other] = sendAll([a, 200], [a, 200])
  expect(one).not.toBe(other)
})

const createForm = () => {
  const submit = createSubmission()
  return async (isSaved: boolean, ...writes: Parameters<typeof sendAll>) => {
    let keys: string[] = []
    await submit(async () => {
      keys = sendAll(...writes)
      return isSaved
    })
    return keys
  }
}

test("a form's writes keep their keys until it is saved, even if the user changes values", async () => {
  const send = createForm()
  const first = await send(false, [a, lost])
  // The server rejects the changed values, but may have stored the first attempt.
  expect(await send(false, [b, 400])).toEqual(first)
  // The write succeeds but the form isn't saved, so the key still has to be kept.
  expect(await send(false, [c, 200])).toEqual(first)
  // A later step has failed.
  expect(await send(true, [b, 200])).toEqual(first)
  // The previous try returned `true`, which ends the set of keys.
  expect(await send(false, [b, 400])).not.toEqual(first)
  expect(reported).not.toHaveBeenCalled()
})

test('each of several records is known by its name, and each upload by its files', async () => {
  const send = createForm()
  const months = await send(false, [a, 200, '1'], [b, lost, '2'], [c, 400, '3'])
  expect(new Set(months).size).toBe(3)
  // The order is now 3, 1, 2, so `again[1]` belongs to record 1 and must equal `months[0]`,
  // although the values have changed.
  const again = await send(true, [{ Name: 'c2' }, 200, '3'], [{ Name: 'a2' }, 200, '1'], [{ Name: 'b2' }, 200, '2'])
  expect([again[1], again[2]]).toEqual([months[0], months[1]])
  expect(reported).not.toHaveBeenCalled()
  // Two different writes without record names can't be told apart reliably, which is reported
  // once.
  await send(true, [a, 200], [b, 200])
  expect(reported).toHaveBeenCalledOnce()

  const upload = (name: string, text: string) => {
    const body = new FormData()
    // The fixed `lastModified` makes files from separate calls equal; by default it would be the
    // current time.
    body.append('file', new File(['photo'], name, { lastModified: 1 }))
    body.append('text', text)
    return body
  }
  const [photo] = await send(false, [upload('1.jpg', 'a'), lost])
  expect(await send(false, [upload('1.jpg', 'b'), lost])).toEqual([photo])
  expect(await send(false, [upload('2.jpg', 'b'), lost])).not.toEqual([photo])
})

test('what the server has confirmed is only sent again if it has changed', async () => {
  const submit = createSubmission()
  await submit(async () => begin(a).settle(200, 'stored') ?? false)
  await submit(async () => {
    expect(begin(a).confirmed).toEqual({ response: 'stored' })
    return false
  })
  // The second round shows that a rejection with 400 doesn't count as a confirmation of `b`.
  for (const status of [400, 200])
    await submit(async () => {
      const changed = begin(b)
      expect(changed.confirmed).toBeUndefined()
      changed.settle(status)
      return false
    })
})

test('submissions of a page that run at once keep their own keys, and a dialog that a form opens belongs to the form', async () => {
  const [form, note, view] = [createSubmission(), createSubmission(), createSubmission()]
  const opensForms = false
  // One write gives one key, so this is `false`: the submission stays unsaved and keeps its writes
  // for the second run.
  const send = (body: Body, name: string) => sendAll([body, lost, name]).length > 1
  const sendNote = () => note(async () => send(a, 'note'), { opensForms })
  const sendView = () =>
    view(
      async () => {
        // Taken before the `await`, while this submission is the current one, so that the later
        // write still belongs to it.
        const sendKept = keepSubmission()
        await Promise.resolve()
        return sendKept(() => send(b, 'view'))
      },
      { opensForms }
    )
  const sendForm = () =>
    form(async () => {
      await Promise.resolve()
      // The inner submission starts without options, so its write is expected among those of
      // `form`.
      return createSubmission()(async () => send(c, 'form'))
    })
  const writes = () => [note, view, form].map(submission => submission.writes().map(({ key, target }) => [key, target]))
  // `view` and `form` pause at their `await` while `note` sends, so the three overlap.
  await Promise.all([sendView(), sendNote(), sendForm()])
  const first = writes()
  expect(first.map(([write]) => write?.[1])).toEqual(['note', 'view', 'form'].map(name => expect.stringContaining(name)))
  await Promise.all([sendNote(), sendView()])
  await sendForm()
  // The second run has another order, yet must give the same keys and no additional writes.
  expect(writes()).toEqual(first)
})
