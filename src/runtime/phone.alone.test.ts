/*
 * Tests opening files and reading secrets against fake phone plugins that share one `phone`
 * object. A fake download adds its path to `copies`, where `stat` and `rename` look it up, and the
 * fake opener records in `opened` what it was given. A test sets `answer` to decide how downloads
 * end, then checks `opened` or the error.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { openFile } from './files'
import { loadSecrets, token } from './secrets'

/** A phone with an empty cache, and a server whose response each test sets. */
const phone = vi.hoisted(() => ({ copies: new Set<string>(), opened: [] as string[], answer: async () => {} }))
const at = (path: string) => `file:///cache/${path}`

vi.mock('@aparajita/capacitor-secure-storage', () => ({
  SecureStorage: { get: () => Promise.reject(new Error('UnrecoverableKeyException')), set: async () => {} }
}))
vi.mock('./native', () => ({ isNative: true, platform: 'android' }))
vi.mock('@capacitor/filesystem', () => ({
  Directory: { Cache: 'CACHE' },
  Filesystem: {
    getUri: async ({ path }: { path: string }) => ({ uri: at(path) }),
    stat: async ({ path }: { path: string }) => phone.copies.has(at(path)) || Promise.reject(new Error('no such file')),
    // Rejects as if the folder existed, so code that creates one must go on after this error.
    mkdir: () => Promise.reject(new Error('directory already exists')),
    rename: async ({ from, to }: { from: string; to: string }) => phone.copies.delete(at(from)) && phone.copies.add(at(to))
  }
}))
vi.mock('@capacitor/file-transfer', () => ({
  FileTransfer: {
    addListener: async () => ({ remove: async () => {} }),
    async downloadFile({ path }: { path: string }) {
      // The path counts as present before `answer` settles, so a rejected download leaves an
      // incomplete file behind.
      phone.copies.add(path)
      await phone.answer()
    }
  }
}))
vi.mock('@capacitor-community/file-opener', () => ({
  FileOpener: {
    async open({ filePath }: { filePath: string }) {
      if (filePath.endsWith('.dwg')) throw new Error('Activity not found')
      phone.opened.push(filePath)
    }
  }
}))

const plan = { url: 'http://server/api/File/7f3a', id: '7f3a', name: '总平面图.pdf' }
const opened = at('file-7f3a/总平面图.pdf')

beforeEach(() => {
  phone.copies.clear()
  phone.opened.length = 0
  phone.answer = async () => {}
})

test('a file is downloaded once, and then opens offline', async () => {
  await openFile(plan)
  // From here on a download would reject, so the second opening has to use the stored copy.
  phone.answer = () => Promise.reject(new Error('offline'))
  await openFile(plan)
  expect(phone.opened).toEqual([opened, opened])
})

test.each([
  ['whose download fails', {}, '下载失败！'],
  ['that the server no longer has', { data: { httpStatus: 404 } }, '文件不存在或已被删除']
])('a file %s shows an error, and the incomplete file is never opened', async (_, error, message) => {
  phone.answer = () => Promise.reject(error)
  await expect(openFile(plan)).rejects.toThrow(message)
  expect(phone.opened).toEqual([])
  phone.answer = async () => {}
  await openFile(plan)
  expect(phone.opened).toEqual([opened])
})

test('a file without an app to open it shows its own error', async () => {
  await expect(openFile({ ...plan, name: '总平面图.dwg' })).rejects.toThrow('打开失败！')
})

test('the ID and name of a file never lead out of its folder, and are never too long for the phone', async () => {
  await openFile({ ...plan, id: '../../shared_prefs', name: `../..\\${'长'.repeat(200)}/a.xml` })
  await openFile({ ...plan, name: '..' })
  // The first dot and both separators of the name become underscores. These 6 characters and 54 of
  // the 200 make 60, and `.xml` is kept: 172 bytes in UTF-8.
  expect(phone.opened).toEqual([at(`file-shared_prefs/_._.._${'长'.repeat(54)}.xml`), at('file-7f3a/_.')])
})

test("if the secure storage can't be read, as after a new screen lock, the user is logged out", async () => {
  // Each rejected read becomes `undefined` and stores nothing, so the token falls back to an empty
  // string.
  await loadSecrets()
  expect(token.get()).toBe('')
  token.set('new')
  expect(token.get()).toBe('new')
})
