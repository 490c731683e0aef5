/*
 * Checks which preview, icon and colour a file name leads to. The first table runs with the
 * client's own preview functions, the second with the office plug-in, which is opened through a
 * page address. Both set up the shared host, so it is emptied after each test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { baseUrl } from '@/store/keys'
import { host, useHost } from './host'
import { AlIcon } from './icons'
import { isCanPreview, previews } from './preview'

afterEach(() => {
  for (const key of Object.keys(host)) Reflect.deleteProperty(host, key)
  baseUrl.remove()
  vi.restoreAllMocks()
})

test.each([
  ['Report.PDF', 'FilePreview', 'text-pdf', 'PDF.png'],
  ['合同.docx', 'FilePreview', 'text-primary', 'doc.png'],
  ['.xls', 'FilePreview', 'text-excel', 'XLS.png'],
  ['巡视.mp4', 'VideoPreview', 'text-movie', 'mp4.png'],
  ['录音.mp3', 'VideoPreview', 'text-audio', 'mp3.png'],
  ['site.zip', undefined, 'text-archive', 'ZIP.png'],
  ['plan.dwg', undefined, '', 'dwg.png'],
  ['readme', undefined, '', 'RuvazAvevu.png'],
  ['清单.yqgjz', undefined, '', 'gj.ico']
] as const)("%s has its icon, and opens in the client's preview for its type", (name, tool, colour, picture) => {
  // Records which function was called with which ID, so that a call of the wrong preview shows up
  // as well.
  const seen: string[] = []
  const way = (kind: string) => (id: string) => void seen.push(`${kind} ${id}`)
  useHost({ tool: { FilePreview: way('FilePreview'), VideoPreview: way('VideoPreview') } })
  expect(isCanPreview(name)).toBe(tool !== undefined)
  if (tool) previews.Preview(name, '7')
  expect(seen).toEqual(tool ? [`${tool} 7`] : [])
  // Types without a colour yield only the base class, hence the `trim`.
  expect([AlIcon.Class(name), AlIcon.Pic(name)]).toEqual([`file-icon ${colour}`.trim(), expect.stringContaining(`/${picture}`)])
})

// The approval page is used only for the Word and Excel files with a third argument, and .docx is
// passed on as .doc. The presentation opens in the plain preview despite that argument.
test.each([
  ['a.docx', 'instance', 'approve.html?fileID=7&Suffix=.doc&signFileID=9'],
  ['a.xls', 'instance', 'approve.html?fileID=7&Suffix=.xls&signFileID=9'],
  ['a.docx', '', 'preview.html?id=7'],
  ['a.pptx', 'instance', 'preview.html?id=7']
] as const)('%s (%s) opens in the office plug-in', (name, use, page) => {
  baseUrl.value = 'https://server'
  // Replaced so that the test can read the address without leaving the page.
  const go = vi.spyOn(location, 'assign').mockImplementation(() => {})
  useHost({ webOffice: { token: 'key' }, signature: '9' })
  previews.Preview(name, '7', use)
  expect(go).toHaveBeenCalledWith(`WebOffice://|key|https://server/Tool/WebOfficeTest/src/${page}`)
})
