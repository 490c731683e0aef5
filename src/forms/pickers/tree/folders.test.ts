/*
 * Checks that `removeFile` and `byDocument` agree on where a document begins.
 */
import { expect, test } from 'vitest'
import { byDocument, removeFile } from './folders'

test('the other files of a document still belong to it after its first one is removed', () => {
  const file = (FileID: string, id?: string) => ({ FileID, FileName: FileID, Suffix: '.pdf', ...(id && { id }) })
  const files = [file('a', 'first'), file('b', 'second'), file('c'), file('d')]
  // Removing "b" hands "second" to "c". Otherwise "c" and "d" would be added to "first".
  expect(byDocument(removeFile(files, 1))).toMatchObject([{ ID: 'first' }, { ID: 'second', AnnexFile: [{ FileID: 'c' }, { FileID: 'd' }] }])
  expect(byDocument(removeFile(files, 0))).toMatchObject([{ ID: 'second', AnnexFile: [{}, {}, {}] }])
})
