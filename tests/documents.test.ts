/*
 * Uses the document pages as someone with a phone would, while requests are held back, lost or
 * refused at chosen moments. The first test is one long story: the folders it creates are later
 * moved, renamed, opened and deleted, so its steps can't change places. `storedFile` goes past the
 * page to the server, either to change a file behind the user's back or to see what was really
 * stored. The second test checks that an address is enough to bring an online document back.
 */
import type { Locator, Page } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import { stableId } from '../server/seeds/make'
import { agree, tap, visibleElement } from './login'
import {
  fillField,
  findOverlay,
  holdBack,
  logInAndOpen,
  loseResponse,
  openOffice,
  projectOf,
  tapButton,
  tokenOf,
  waitForToast
} from './records'

/**
 * `hasText` also matches part of a name, so "移交清单" still finds the row after it was renamed to
 * "移交清单终稿".
 */
const row = (page: Page, name: string): Locator => page.locator('.doc').filter({ visible: true, hasText: name })
const tick = (page: Page, name: string): Promise<void> => row(page, name).getByRole('checkbox').tap()

/**
 * Returns only when the new row is visible, so the next step can tap the folder at once.
 */
async function addFolder(page: Page, name: string): Promise<void> {
  await tapButton(page, '添加')
  await tapButton(page, '新建文件夹')
  await fillField(page, '文件夹名称', name)
  await tapButton(page, '确认')
  await row(page, name).waitFor()
}

interface StoredFile {
  ID: string
  Name: string
  Remark?: string
}
/** Returns the stored file, after an optional change from another phone. */
async function storedFile(page: Page, name: string, change?: Partial<StoredFile>): Promise<StoredFile> {
  // The request carries the page's own token, so the server sees the same user as on the phone.
  const headers = { Authorization: `Bearer ${await tokenOf(page)}` }
  const files = `${inject('url')}/api/Pro/${await projectOf(page)}/ProjectFiles`
  // `Contains` matches longer names as well, and only the first match is used, so the name has to
  // be distinctive.
  const [file]: StoredFile[] = await (await page.request.get(files, { headers, params: { where: `Name.Contains("${name}")` } })).json()
  if (!file) throw new Error(`No file ${name}`)
  // A change sends only the given fields, and the result is then the server's answer to the `PUT`.
  return change ? (await page.request.put(`${files}/${file.ID}`, { headers, data: change })).json() : file
}

test('files are added to the folder in which the upload started, and folders can be renamed, moved and deleted', async () => {
  const page = await logInAndOpen('项目资料')
  // The first page of the list contains folders, too. All files must still be loaded after them.
  const end = visibleElement(page, '.list .end')
  // The scrolling is part of the polled function: each try goes to the end of the list again,
  // until the file's row has been loaded.
  await expect.poll(() => end.scrollIntoViewIfNeeded().then(() => row(page, '工程联系单 041').count())).toBe(1)
  await tapButton(page, '↓ 按修改时间排序')
  await tapButton(page, '↓ 按文件大小排序')
  await row(page, '项目全景').waitFor()
  await tapButton(page, '↓ 按文件大小排序')
  await tapButton(page, '↓ 按修改时间排序')

  await addFolder(page, '临时资料')
  await addFolder(page, '竣工移交')

  // The user goes back to the top folder during a slow upload, and the request that creates the document fails.
  await row(page, '临时资料').tap()
  await visibleElement(page, '.path:has-text("临时资料")').waitFor()
  await addFolder(page, '图纸')
  // The route below waits for `uploaded`, so the file stays on its way until `upload()` is called.
  // By then the user is in another folder.
  const [uploaded, upload] = holdBack()
  await page.route('**/api/File?*', async route => {
    await uploaded
    await route.continue()
  })
  // Only the first matching request loses its response, so the retry gets through. The pattern
  // ends with the name, so addresses with a query don't match it.
  await page.route('**/ProjectFiles', loseResponse, { times: 1 })
  await tapButton(page, '添加')
  // The wait has to start before the tap, or the event could be missed. Awaiting it here would
  // block, since the tap that opens the chooser comes next.
  const chosen = page.waitForEvent('filechooser')
  await tapButton(page, '上传文件')
  await (await chosen).setFiles({ name: '移交清单.txt', mimeType: 'text/plain', buffer: Buffer.from('清单') })
  await row(page, '图纸').tap()
  await visibleElement(page, '.path:has-text("图纸")').waitFor()
  upload()
  await tapButton(page, '重试移交清单.txt')
  await page.locator('section.files').waitFor({ state: 'detached' })
  // The open folder is now 图纸, but the upload was started in 临时资料, so the file must not show up
  // here.
  expect(await row(page, '移交清单').count()).toBe(0)
  await tap(page, '.path button:has-text("临时资料")')
  await row(page, '移交清单').waitFor()
  // Exactly one row: the retry after the lost response must not leave a second document.
  expect(await row(page, '移交清单').count()).toBe(1)

  await page.goBack()
  await tick(page, '临时资料')
  await tapButton(page, '移动')
  // A folder can't go into itself.
  await findOverlay(page).getByText('竣工移交').waitFor()
  expect(await findOverlay(page).getByText('临时资料').count()).toBe(0)
  await findOverlay(page).getByText('竣工移交').tap()
  await tapButton(page, '确定')
  await waitForToast(page, '临时资料移动成功')
  await row(page, '临时资料').waitFor({ state: 'detached' })

  await tick(page, '竣工移交')
  await tapButton(page, '修改')
  await fillField(page, '文件夹名称', '竣工移交资料')
  await tapButton(page, '确认')
  await row(page, '竣工移交资料').tap()
  await row(page, '临时资料').tap()
  await tick(page, '移交清单')
  await tapButton(page, '重命名')
  // The remark changes on the server while the dialog for the new name is open. Saving the name
  // must not put back the older remark that the page may still hold, as the check below proves.
  await storedFile(page, '移交清单', { Remark: '已核对' })
  await fillField(page, '文件名称', '移交清单终稿')
  await tapButton(page, '确认')
  await row(page, '移交清单终稿').waitFor()
  expect(await storedFile(page, '移交清单')).toMatchObject({ Name: '移交清单终稿', Remark: '已核对' })
  // Two ticked rows are too many for renaming. The same two stay ticked for the deletion, which
  // therefore asks about 2 objects.
  await tick(page, '图纸')
  await tick(page, '移交清单')
  await tapButton(page, '重命名')
  await waitForToast(page, '只能选择一条数据')

  // This refuses requests for a single file, but not the one for the folder. So one of the two
  // objects disappears, and the other has to stay in the list.
  await page.route('**/ProjectFiles/*', route => route.fulfill({ status: 403, json: { Message: '没有删除权限' } }))
  await tapButton(page, '删除')
  await page.getByText('确定删除选定的2个对象？').waitFor()
  await agree(page)
  await row(page, '图纸').waitFor({ state: 'detached' })
  await row(page, '移交清单').waitFor()
})

test('the address of an online document shows it again, whatever another tab or phone has opened', async () => {
  const page = await openOffice()
  // Some servers store an empty list of attachments for folders and online documents.
  await page.context().route('**/CostEditingProjectFile*', async route => {
    const rows: { AnnexFile: string | null }[] = await (await route.fetch()).json()
    await route.fulfill({ json: rows.map(row => ({ ...row, AnnexFile: row.AnnexFile ?? '[]' })) })
  })
  const project = stableId('QG', '临溪高铁站西广场全过程造价控制')
  const folders = `${inject('url')}/#/pagesOA/ProcessCostWorkSpace/InformationDisclosure/InformationDisclosure?ProjectInfo_ID=${project}`
  async function open(tab: Page, folder: string): Promise<void> {
    await tab.goto(folders)
    await row(tab, folder).getByRole('button').first().tap()
    await row(tab, `${folder}说明`).getByRole('button').first().tap()
    await visibleElement(tab, `.rich h3:text-is("${folder}")`).waitFor()
  }
  await open(page, '收件资料')
  // The new tab belongs to the same context, so both share their local storage. If the open
  // document were remembered only there, the first tab would show 成果文件 after its reload.
  await open(await page.context().newPage(), '成果文件')
  await page.bringToFront()
  await page.reload()
  await visibleElement(page, '.rich h3:text-is("收件资料")').waitFor()
})
