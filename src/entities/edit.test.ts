/*
 * Simulates a server and a second user for `createEdit`. `newest` supplies the stored drawing and
 * `send` records what arrives, so each test can check what was sent after a conflict, a deletion
 * or a failed fetch. Whether the opened record has a `Revision` decides if a failed fetch stops
 * the save.
 */
import { expect, test } from 'vitest'
import { ApiError, editConflict } from '@/utils/request/error'
import { nameRevision } from '@/utils/request/revisions'
import { files } from './codecs'
import { acceptAll, createEdit } from './edit'
import { defineEntity } from './entity'

const drawing = defineEntity('Drawing', { Pages: files })
const page = (name: string) => ({ FileID: name, FileName: name, Suffix: '' })
/**
 * `Pages` is JSON text, so expected values are compared as strings: the order of the keys in
 * `page` and of the names matters.
 */
const stored = (Revision: number, ...pages: string[]) => ({
  ID: '1',
  CreatedTime: '2026-12-21T14:20:31',
  Pages: JSON.stringify(pages.map(page)),
  Revision
})

test('after a conflict, an edit is merged with the latest version, and unchanged fields are sent as they were received', async () => {
  // Another user saves the record after this form has loaded it, and before its edit arrives.
  const versions = [stored(1, 'a'), stored(2, 'a', 'b')]
  const sent: unknown[] = []
  const save = createEdit({
    entity: drawing,
    opened: drawing.read(versions[0]),
    // Before the first send this gives revision 1; after its rejection, index 1 gives revision 2
    // with page b.
    newest: async () => drawing.read(versions[sent.length]),
    async send(record) {
      sent.push(record)
      if (nameRevision('', record).BaseRevision !== 2) throw new ApiError(editConflict, 409)
      return '修改成功'
    }
  })
  expect(await save({ Pages: [page('a'), page('c')] }, acceptAll)).toBe('修改成功')
  // The sent record must lack `Revision`, and `CreatedTime` must keep its seconds.
  const { Revision, ...merged } = stored(2, 'a', 'b', 'c')
  expect(sent).toEqual([expect.anything(), merged])
})

test('an edit of a deleted part of a record says so at once, instead of being merged again', async () => {
  let sent = 0
  const save = createEdit({
    entity: drawing,
    opened: drawing.read(stored(1, 'a')),
    // With no record returned, the edit is merged with the opened version, and its conflict
    // becomes a 404 without another attempt.
    newest: async () => undefined,
    async send() {
      sent++
      throw new ApiError(editConflict, 409)
    }
  })
  await expect(save({ Pages: [page('b')] }, acceptAll)).rejects.toMatchObject({ status: 404 })
  expect(sent).toBe(1)
})

test('without revisions, nothing is sent while the latest version can’t be fetched', async () => {
  const { Revision, ...opened } = stored(1, 'a')
  let isOnline = false
  const sent: unknown[] = []
  const save = createEdit({
    entity: drawing,
    opened: drawing.read(opened),
    async newest() {
      // Without a `Revision`, this error ends the save before `send`; the same `save` can then be
      // called again.
      if (!isOnline) throw new ApiError('请检查网络设置!')
      return drawing.read({ ...opened, Pages: JSON.stringify([page('a'), page('b')]) })
    },
    send: async record => sent.push(record.Pages)
  })
  const edit = () => save({ Pages: [page('a'), page('c')] }, acceptAll)
  await expect(edit()).rejects.toThrow('请检查网络设置!')
  isOnline = true
  await edit()
  expect(sent).toEqual([stored(1, 'a', 'b', 'c').Pages])
})
