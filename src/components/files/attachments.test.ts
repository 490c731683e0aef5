/*
 * Checks how stored files, and records that wrap one, become attachments with a full name, a kind
 * and an icon, and that unusable input gives an empty list.
 */
import { expect, test } from 'vitest'
import { toAttachments } from './attachments'

const plan = { FileID: '1', FileName: '方案', Suffix: '.PDF', Length: 2048, CreatedTime: '2026-03-05' }
const photo = { FileID: '2', FileName: '现场.jpg', Suffix: '.jpg', CreatedTime: '2026-03-05' }

test('a list can contain files, and records that contain a file', () => {
  // The second entry takes its name from the inner file but its time from the outer record. The
  // first gets its suffix appended, the second already ends with it.
  const list = [plan, { AnnexFile: photo, CreatedTime: '2026/04/01' }, { FileID: '3', FileName: '无后缀', Suffix: null, ContentType: null }]
  const shown = [
    { id: '1', name: '方案.PDF', kind: 'other', icon: 'PDF.png', size: 2048, time: '2026-03-05' },
    { id: '2', name: '现场.jpg', kind: 'picture', time: '2026/04/01' },
    { id: '3', name: '无后缀', kind: 'other', icon: 'RuvazAvevu.png' }
  ]
  expect(toAttachments(list)).toMatchObject(shown)
  expect(toAttachments(JSON.stringify(list))).toMatchObject(shown)
})

// The two .webm rows differ only in content type, which decides between video and sound. An image
// type alone doesn't make a picture, as .dwg and .heic show.
test.each([
  ['.webp', 'image/webp', 'picture'],
  ['.3gp', 'video/3gpp', 'video'],
  ['.webm', 'video/webm', 'video'],
  ['.webm', 'audio/webm', 'sound'],
  ['.dwg', 'image/vnd.dwg', 'other'],
  ['.heic', 'image/heic', 'other']
])('a file %s of type %s is a %s', (Suffix, ContentType, kind) => {
  expect(toAttachments([{ FileID: '1', FileName: '现场', Suffix, ContentType }])).toMatchObject([{ kind }])
})

test.each([[undefined], [null], [''], ['{broken'], [{}]])('%j contains no attachments', held => {
  expect(toAttachments(held)).toEqual([])
})
