/*
 * Checks the formatting of sizes and names, the spreadsheet markup, and the reading of chosen
 * files.
 */
import { expect, test } from 'vitest'
import { bytesToSize, DeleteFileExtensions, jsReadFiles, SizeChange, sheetOf } from './files'

test('formats sizes, and removes extensions from names', () => {
  expect([0, 102, 1023, 1536, 1024 ** 2].map(SizeChange)).toEqual(['', '102B', '1KB', '1.50KB', '1MB'])
  // The unit changes exactly at 1024, so 1023 stays in bytes, whereas `SizeChange` already shows
  // 1KB.
  expect([0, 1023, 1024].map(bytesToSize)).toEqual(['0 B', '1023.00 B', '1.00 KB'])
  expect(['plan.final.dwg', 'readme'].map(DeleteFileExtensions)).toEqual(['plan.final', 'readme'])
})

test('a table keeps text that looks like a formula', () => {
  const sheet = sheetOf(
    [
      { name: '序号', key: 'index' },
      { name: 'a<b', key: 'Parent.Name' }
    ],
    [{ Parent: { Name: '=1+1' } }, {}]
  )
  // Markup signs are escaped, and the row without `Parent` gets an empty cell instead of an error.
  expect(sheet).toContain('<th>a&#60;b</th></tr><tr><td>1</td><td>=1+1</td></tr><tr><td>2</td><td></td></tr>')
})

test('the first file is read as text or as an image, depending on its type', async () => {
  const file = (type: string) => new File(['abc'], 'a', { type })
  // Covers an empty selection, and a second file that must be ignored.
  const given = [[], [file('text/plain'), file('image/png')], [file('image/png')], [file('application/zip')]]
  expect(await Promise.all(given.map(jsReadFiles))).toEqual(['', 'abc', 'data:image/png;base64,YWJj', ''])
})
