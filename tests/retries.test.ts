/*
 * Checks that data is stored once when a response gets lost, and that outdated pages don't
 * overwrite or delete what a colleague has changed. The first half is a table of cases run by one
 * test: it opens a page, sends, drops the first response after the server has answered, tries
 * again and compares the outcome. Which table runs depends on the kind of server. The remaining
 * tests change records through `site`, a second session that plays the colleague, while a page
 * still shows the earlier state. All of them share the server's data, so the records have distinct
 * names.
 */
import type { Page, Route } from 'playwright-core'
import { expect, inject, test } from 'vitest'
import { stableId } from '../server/seeds/make'
import { agree, logIn, newPhonePage, tap, visibleElement } from './login'
import {
  field,
  fillField,
  holdBack,
  logInAndOpen,
  logInElsewhere,
  pickAll,
  pickEntry,
  save,
  tapButton,
  tapMenuAction,
  waitForToast
} from './records'

const api = `/api/Pro/${stableId('临溪新城文化艺术中心')}`
/**
 * Logged in once for the whole file. It prepares records, plays the colleague and reads what the
 * server has really stored, independently of the page.
 */
const site = await logInElsewhere('site')

interface Stored {
  ID: string
  Name: string
  Remark: string
  CirculationStatus: number
  ProjectOthers: { ID: string; Title: string }[]
}
/**
 * Compares only the start of the name, so a record renamed from 雨季施工 to 雨季施工方案 is still found, and
 * so is a duplicate under either name.
 */
const fetchStored = async (path: string, name: string) => (await site.call<Stored[]>(path)).filter(({ Name }) => Name.startsWith(name))
const openRecord = (page: Page, name: string) =>
  visibleElement(page, `article:has-text("${name}") .whole`).tap({ position: { x: 8, y: 8 } })

/**
 * One row of the table. The shared test calls `open`, `send`, `retry`, `done` and `result` in this
 * order, and compares the last one with `expected`.
 */
interface Case {
  /** Opens the page, and enters what is to be sent. */
  open(): Promise<Page>
  /** Where the first response is lost. */
  endpoint: string
  /**
   * Must cause a request to `endpoint`. It also serves as the second attempt if there is no
   * `retry`.
   */
  send(page: Page): Promise<unknown>
  /** Sends again, possibly something else. */
  retry?(page: Page): Promise<unknown>
  /**
   * Waits until the page shows success. Without it, `result` could read the server before the
   * second attempt has arrived.
   */
  done(page: Page): Promise<unknown>
  /**
   * Gets the bodies of the responses from `endpoint`, including the lost one. Cases that can't
   * look up their record judge by these.
   */
  result(responses: string[]): unknown
  expected: unknown
  /** The server knows revisions, but no idempotency keys. */
  ignoresKeys?: boolean
}

/**
 * The name has to differ between cases, because `result` picks the buildings by it.
 */
const addedBuilding = (name: string): Case => ({
  async open() {
    const page = await logInAndOpen('形象进度')
    await tapButton(page, '更多')
    await tap(page, 'text=添加')
    await fillField(page, '楼栋/月份', name)
    await fillField(page, '1月', '基础完成')
    return page
  },
  endpoint: '**/ProjectBuilding',
  send: save,
  done: page => waitForToast(page, '新增成功'),
  // Gives one list of month values per building of this name. A building stored twice would give
  // two lists, and a month stored twice would give two values in one list.
  async result() {
    const buildings = await site.call<{ Name: string; ProjectBuildingProgress: { Value: string }[] }[]>(`${api}/ProjectBuilding`)
    return buildings.filter(({ Name }) => Name === name).map(({ ProjectBuildingProgress: months }) => months.map(({ Value }) => Value))
  },
  expected: [['基础完成']]
})

/** The page shows what was entered last, although a server without keys has stored both attempts. */
const emptiedMonth: Case = {
  ...addedBuilding('配电房'),
  endpoint: '**/ProjectBuildingProgress',
  // The second attempt carries another value than the lost one, so the emptied month has to
  // replace 基础完成 and not stand beside it.
  async retry(page) {
    await fillField(page, '1月', '')
    await save(page)
  },
  // The row must exist without the old value. Waiting only for the value to disappear would also
  // succeed before the row is there.
  done: page => visibleElement(page, 'tr:has-text("配电房"):not(:has-text("基础完成"))').waitFor(),
  expected: [['']]
}

const plans = `${api}/ProjectPlan/New`
/**
 * The name changes between the attempts. With 雨季施工, the first attempt stores that name and the
 * second must turn the same record into 雨季施工方案, so a list of two names means a duplicate.
 */
const addedPlan = (name: string, timezoneId = 'Asia/Shanghai'): Case => ({
  async open() {
    const page = await logInAndOpen('施工计划', 'site', { timezoneId })
    await tap(page, 'a[aria-label=添加]')
    await fillField(page, '计划事项', name)
    return page
  },
  endpoint: '**/ProjectPlan/New',
  send: save,
  async retry(page) {
    await fillField(page, '计划事项', `${name}方案`)
    await save(page)
  },
  done: page => waitForToast(page, '新增成功'),
  result: async () => (await fetchStored(plans, name)).map(({ Name }) => Name),
  expected: [`${name}方案`]
})
/**
 * Tokyo is one hour ahead of Beijing, so a time taken from the phone's zone would not match the
 * record's. The case has its own constant because another one extends its `open`.
 */
const winterPlan = addedPlan('冬季施工', 'Asia/Tokyo')
const confirm = (page: Page) => tapButton(page, '确定')
const grants = `${api}/ProjectReportApproval`
/**
 * The record is created through the API, so the page only has to advance it. The result lists the
 * stage of each record with this name, and `[1]` stands for one record at stage 1.
 */
const nextStage = (name: string): Case => ({
  async open() {
    await site.call(grants, { Name: name })
    const page = await logInAndOpen('报批报建')
    await openRecord(page, name)
    return page
  },
  endpoint: '**/Circulate',
  async send(page) {
    await tapButton(page, '下一步')
    await tap(page, '.van-dialog__confirm')
  },
  done: page => visibleElement(page, '[aria-current=step]:has-text("资料准备")').waitFor(),
  result: async () => (await fetchStored(grants, name)).map(({ CirculationStatus }) => CirculationStatus),
  expected: [1]
})
/**
 * Kept apart so that the case without a connection can reuse its `open` and `send`.
 */
const offline = nextStage('消防设计审查')
/**
 * Matches the URL of a single record. A further path segment after the ID doesn't match, so
 * blocking these URLs leaves requests such as `ID/Circulate` alone.
 */
const record = /ProjectReportApproval\/[^/]+$/

const dialog: Case = {
  async open() {
    await site.call(grants, { Name: '临时用水许可' })
    const page = await logInAndOpen('报批报建')
    await openRecord(page, '临时用水许可')
    await tapMenuAction(page, '生成模板')
    await fillField(page, '模板名称', '用水模板')
    return page
  },
  endpoint: '**/ReportApprovalVersion',
  send: confirm,
  done: page => waitForToast(page, '生成模板成功'),
  // Counts the templates stored under this name, so a second one from the retry would give 2.
  result: async () => (await fetchStored('/api/ReportApprovalVersion', '用水模板')).length,
  expected: 1
}

const casesAtOwnServer: Record<string, Case> = {
  'an issue, which has no list at the URL that it is posted to': {
    async open() {
      const page = await logInAndOpen('安全质量问题')
      await tap(page, 'a[aria-label=添加]')
      await page.getByPlaceholder('请输入标题，限20字').fill('脚手架缺少连墙件')
      await pickEntry(page, '类型', '安全')
      return page
    },
    endpoint: '**/CreateQSProblem',
    send: save,
    done: page => waitForToast(page, '提交成功'),
    // A single response means that the second attempt did not post again, although the page
    // reports success.
    result: responses => responses.length,
    expected: 1
  },
  'a form whose record only shows the date': {
    async open() {
      const page = await newPhonePage()
      await logIn(page, 'boss', 'OA')
      await tap(page, 'button:has-text("客户管理")')
      await tap(page, '[aria-label=添加]')
      await pickAll(page, '客户名称', '临溪建工集团有限公司')
      for (const label of ['关键人', '商机描述', '公关计划']) await fillField(page, label, '二期立项')
      return page
    },
    endpoint: '**/OrzCustomerOpportunities',
    send: save,
    done: page => visibleElement(page, '.card:has-text("二期立项")').waitFor(),
    // As the page shows the record after one post only, it must have found what the first attempt
    // stored.
    result: responses => responses.length,
    expected: 1
  },
  'a form whose user enters the date, after the phone has ended the app': {
    async open() {
      const page = await logInAndOpen('工程新闻')
      await tap(page, 'a[aria-label=添加]')
      await fillField(page, '名称', '主体结构封顶')
      await field(page, '时间').tap()
      await tapButton(page, '确认')
      return page
    },
    endpoint: '**/ProjectNews',
    send: save,
    async retry(page) {
      // The reload discards what the page holds in memory, so the second attempt depends on what
      // the app has kept elsewhere. Saving has to wait for the toast that says the input is back.
      await page.reload()
      await waitForToast(page, '已恢复未保存的内容')
      await save(page)
    },
    done: page => waitForToast(page, '新增成功'),
    result: async () => (await fetchStored(`${api}/ProjectNews`, '主体结构封顶')).length,
    expected: 1
  },
  'a building with its monthly progress': addedBuilding('门卫室'),
  'the progress of a month that the user empties before the retry': {
    ...emptiedMonth,
    // Both attempts reach the server here, as the comment at `emptiedMonth` explains, so the case
    // counts responses and leaves the stored values aside.
    result: responses => responses.length,
    expected: 2
  },
  'a form whose record a colleague has edited meanwhile': {
    ...addedPlan('冬储备料'),
    // The first attempt has stored the plan, which makes it possible for the colleague to edit it
    // before the retry. The whole record is sent back with only the remark changed.
    async retry(page) {
      const [stored] = await fetchStored(plans, '冬储备料')
      await site.call(`${plans}/${stored?.ID}`, { ...stored, Remark: '同事的备注' }, 'PUT')
      await fillField(page, '计划事项', '冬储备料清单')
      await save(page)
    },
    // The name comes from the user's retry and the remark from the colleague. Losing either one
    // means that one edit has overwritten the other.
    result: async () => (await fetchStored(plans, '冬储备料')).map(({ Name, Remark }) => [Name, Remark]),
    expected: [['冬储备料清单', '同事的备注']]
  },
  'a dialog': dialog,
  // The page shows by itself what has become of the tap.
  'a button': { ...nextStage('防雷装置审查'), retry: async () => {} }
}

const cases: Record<string, Case> = {
  'a form, with changed values': addedPlan('雨季施工'),
  // The app finds the record by its time, which is Beijing's wherever the phone is.
  'a form, at a server without keys': {
    ...winterPlan,
    ignoresKeys: true,
    // The handler slips the colleague's edit in just before the app's own request to the record
    // goes on, so that request is based on a state that is already outdated. `times: 1` lets a
    // further attempt pass undisturbed.
    async open() {
      const page = await winterPlan.open()
      const editAtOnce = async (route: Route) => {
        await site.call(new URL(route.request().url()).pathname, { Remark: '同事的备注' }, 'PUT')
        await route.continue()
      }
      await page.route('**/ProjectPlan/New/*', editAtOnce, { times: 1 })
      return page
    },
    // Also checks the remark, since the retry could keep the record single and still wipe out the
    // colleague's edit.
    result: async () => (await fetchStored(plans, '冬季施工')).map(({ Name, Remark }) => [Name, Remark]),
    expected: [['冬季施工方案', '同事的备注']]
  },
  'a form that the user leaves': {
    ...addedPlan('汛期施工'),
    // Leaving the form sends nothing again, so the plan keeps its first name and must appear in
    // the list once.
    async retry(page) {
      await page.goBack()
      await tapButton(page, '退出')
    },
    done: page => visibleElement(page, 'article:has-text("汛期施工")').waitFor(),
    expected: ['汛期施工']
  },
  'a row of a form': {
    async open() {
      await site.call(plans, { Name: '高温施工' })
      const page = await logInAndOpen('施工计划')
      await openRecord(page, '高温施工')
      await tapMenuAction(page, '编辑')
      await tapButton(page, '添加行')
      // The added row is the last one, and the filter skips inputs of pages that are hidden.
      await page.locator('.well input').filter({ visible: true }).last().fill('防暑物资')
      return page
    },
    endpoint: '**/ProjectPlan/New/*',
    send: save,
    done: page => waitForToast(page, '修改成功'),
    // One plan with one row gives `[['防暑物资']]`. A row added by both attempts would appear twice in
    // the inner list.
    result: async () => (await fetchStored(plans, '高温施工')).map(({ ProjectOthers }) => ProjectOthers.map(({ Title }) => Title)),
    expected: [['防暑物资']]
  },
  'the progress of a month that the user empties before the retry': emptiedMonth,
  'an upload': {
    open: () => logInAndOpen('项目资料'),
    endpoint: '**/api/File?*',
    async send(page) {
      await tapButton(page, '添加')
      // The wait has to start before the tap, as the event would be missed if the chooser opened
      // first.
      const chosen = page.waitForEvent('filechooser')
      await tapButton(page, '上传文件')
      await (await chosen).setFiles({ name: '防汛预案.txt', mimeType: 'text/plain', buffer: Buffer.from('预案') })
    },
    retry: page => tapButton(page, '重试防汛预案.txt'),
    done: page => page.locator('section.files').waitFor({ state: 'detached' }),
    // Both attempts may be answered, but they must name the same file: two responses with one
    // `FileID` give 1, with two different ones 2.
    result: responses => new Set(responses.map(text => JSON.parse(text).FileID)).size,
    expected: 1
  },
  'a dialog': dialog,
  'a button, without a connection to reload its record': {
    ...offline,
    // The block is set up after the record has been tapped, so that the list and the way to the
    // record work as usual.
    async open() {
      const page = await offline.open()
      await page.route(record, route => route.abort())
      return page
    },
    // The connection has to come back first, because the page needs the record again to show the
    // new stage.
    async retry(page) {
      await page.unroute(record)
      await offline.send(page)
    }
  }
}

const casesHere = inject('isOwnServer') ? casesAtOwnServer : cases
// The key of the table completes the title of the test.
test.each(Object.entries(casesHere))('%s is stored once when the first response was lost', async (_, tried) => {
  const { open, endpoint, send, retry = send, done, result, expected, ignoresKeys } = tried
  const page = await open()
  const responses: string[] = []
  await page.route(endpoint, async route => {
    // Renaming the property hides the key from the server, as if it knew none: `"ClientKey":"k1"`
    // becomes `"Unknown":""`. With `undefined`, the request is passed on as it is.
    const postData = ignoresKeys
      ? route
          .request()
          .postData()
          ?.replace(/"ClientKey":"[^"]*"/, '"Unknown":""')
      : undefined
    // The request really reaches the server, so the data may be stored even though the page is
    // told that the connection failed.
    const response = await route.fetch({ postData })
    // Has to be read before the push, after which the list is no longer empty. Only the first
    // response is lost.
    const isLost = !responses.length
    responses.push(await response.text())
    await (isLost ? route.abort() : route.fulfill({ response }))
  })
  await send(page)
  // The retry may only begin once the page has noticed the failure. Otherwise the two attempts
  // would overlap.
  await waitForToast(page, '请检查网络设置!')
  await retry(page)
  await done(page)
  expect(await result(responses)).toEqual(expected)
})

test('a record that a colleague has edited is only deleted once the user has seen the change', async () => {
  const { ID } = await site.call<Stored>(grants, { Name: '渣土运输许可' })
  const page = await logInAndOpen('报批报建')
  // The page must have loaded the record before the colleague renames it, or it would know the new
  // state from the start and no conflict would arise.
  const loaded = page.waitForResponse(record)
  await openRecord(page, '渣土运输许可')
  await loaded
  await site.call(`${grants}/${ID}`, { Name: '渣土运输许可（夜间）' }, 'PUT')
  const remove = async () => {
    await tapMenuAction(page, '删除')
    await tap(page, '.van-dialog__confirm')
  }
  // On a slow line, the user tries again before the page shows the change.
  const [arrival, arrive] = holdBack()
  // Holds back only the loading of the record. Deletions pass at once and meet the server with the
  // outdated state.
  await page.route(record, async route => {
    if (route.request().method() === 'GET') await arrival
    await route.continue()
  })
  // The second attempt is refused as well, because the changed record has not arrived on the page
  // yet. A first refusal alone must not unlock the deletion.
  for (const _ of ['first', 'again']) {
    const response = page.waitForResponse(answer => answer.request().method() === 'DELETE')
    await remove()
    expect((await response).status()).toBe(409)
  }
  await waitForToast(page, '该数据刚被他人修改，请核对后重试')
  // Lets the waiting requests go, so the page can show the new name, after which the deletion is
  // accepted.
  arrive()
  await visibleElement(page, ':text("渣土运输许可（夜间）")').waitFor()
  await remove()
  // The search by the start of the name covers the new name too, so an empty list proves that the
  // renamed record is gone.
  await expect.poll(() => fetchStored(grants, '渣土运输许可')).toEqual([])
})

test('a folder is only deleted with a new file of a colleague once the user has seen the folder again', async () => {
  const { ID } = await site.call<Stored>(`${api}/ProjectFileClass`, { Name: '旧图纸' })
  const page = await logInAndOpen('项目资料', 'boss')
  // Stops at the question whether to delete. The tests agree separately, which leaves room for the
  // colleague's new file in between.
  const remove = async () => {
    await tap(page, '[aria-label=旧图纸]')
    await tap(page, 'text="删除"')
  }
  await remove()
  await site.call(`${api}/ProjectFiles`, { Name: '结算书', AnnexFile: '[]', ProjectFileClass: { ID } })
  // Registered before the user agrees, since the refusal itself may trigger the reload.
  const reloaded = page.waitForResponse(/\/ProjectFileClass\?/)
  await agree(page)
  await waitForToast(page, '该数据刚被他人修改，请核对后重试')
  await reloaded
  await remove()
  await agree(page)
  await expect.poll(() => fetchStored(`${api}/ProjectFileClass`, '旧图纸')).toEqual([])
})

test('a contract plan whose tender a colleague has created meanwhile says so, and shows it', async () => {
  const contractPlans = `${api}/ProjectContractPlan`
  const { ID } = await site.call<Stored>(contractPlans, { Name: '观众席座椅' })
  const page = await logInAndOpen('合约规划')
  await tap(page, '.card:has-text("观众席座椅")')
  await tapButton(page, '生成招投标')
  await tapButton(page, '施工阶段')
  await tapButton(page, '设备招标')
  // The tender is created while the user's choice is already made but not confirmed, so the page
  // can't know of it yet.
  await site.call(`${contractPlans}/PostBidStart`, [{ ID, ProjectState: 4, BidType: '设备招标' }] as object)
  await tapButton(page, '确定')
  await waitForToast(page, '该合约规划已生成招投标')
  await visibleElement(page, '.subject .tag:text-is("已生成招投标")').waitFor()
  await page.getByRole('dialog').waitFor({ state: 'detached' })
})

test("two users can't change a work item so that it ends before its start", async () => {
  const works = [{ Title: '放线定位', StartDateTime: '2026-12-05', EndDateTime: '2026-12-25' }]
  const { ID, ProjectOthers } = await site.call<Stored>(plans, { Name: '样板段施工', ProjectOthers: works })
  const page = await logInAndOpen('施工计划')
  await tap(page, 'article:has-text("样板段施工") button:text-is("修改")')
  // Picks only the day, so month and year stay those of the stored end, December 2026.
  const saveUntil = async (day: string) => {
    await field(page, '计划结束时间').tap()
    await visibleElement(page, `.van-picker li :text-is("${day}日")`).tap()
    await tap(page, '.van-picker__confirm')
    await confirm(page)
  }
  // The page still shows the 5th as the start. For it, the 23rd is a valid end, but the stored
  // start is now the 24th, so the save must be refused. The 26th is then accepted.
  await site.call(`${api}/ProjectPlan/${ID}/Other/${ProjectOthers[0]?.ID}`, { StartDateTime: '2026-12-24' }, 'PUT')
  await saveUntil('23')
  await waitForToast(page, '计划起始时间大于计划结束时间')
  await saveUntil('26')
  await waitForToast(page, '修改成功')
  const [plan] = await fetchStored(plans, '样板段施工')
  // The start must still be the colleague's, so saving the end has not put back the 5th.
  expect(plan?.ProjectOthers).toMatchObject([{ StartDateTime: '2026-12-24', EndDateTime: '2026-12-26' }])
})
